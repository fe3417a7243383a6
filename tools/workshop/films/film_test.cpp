#include "tools/workshop/films/film.h"

#include <gtest/gtest.h>

#include <cmath>

#include "core/test_app.h"
#include "engine/film/film_reader.h"
#include "tools/workshop/project.h"
#include "tools/workshop/run.h"
#include "tools/workshop/sounds/ogg.h"

namespace {

/// It grows light after a second, with a beep.
constexpr const char* scene = R"(
<object name="Film">
  <Animator movements="Flash" state="film"/>
  <object name="Bell"><AudioSource/></object>
  <object name="Night"><Camera background="#000000"/></object>
  <object name="Day" shown="no"><Camera background="#ffffff"/></object>
</object>)";

struct Films : testing::Test {
    void write(const std::string& movements) const {
        std::vector<float> beep(11025);
        for (size_t i = 0; i < beep.size(); i++) beep[i] = 0.5f * std::sin(0.1f * static_cast<float>(i));
        app.writeText("sounds/effects/beep.ogg", toOgg(beep));
        app.writeText("scenes/Flash.movements.txt", movements);
        app.writeScene("Flash", scene);
    }
    TestApp app;
    WorkFolder folder;
};

TEST_F(Films, PicturesAndSoundStayTogether) {
    write(R"(film 1.5 blend=0
    0    Day.shown=no Night.shown=yes
    1    Day.shown=yes Night.shown=no Bell.sound=beep
)");
    EXPECT_NEAR(makeFilm("Flash", folder / "film.webm", 90), 1.5f, 0.02f);
    EXPECT_NO_THROW(checkFilm(folder / "film.webm")) << "the app takes it";
    runProgram({"ffmpeg", "-nostdin", "-loglevel", "error", "-i", "film.webm", "-f", "rawvideo", "-pix_fmt", "gray", "-s", "1x1",
                "light", "-f", "u8", "loudness"},
               folder.path);
    std::string light = readText(folder / "light"), loudness = readText(folder / "loudness");
    auto isBright = [](char value) { return static_cast<uint8_t>(value) > 128; };
    auto isHeard = [](char value) { return std::abs(static_cast<uint8_t>(value) - 128) > 10; };
    auto seen = std::ranges::find_if(light, isBright) - light.begin(),
         heard = std::ranges::find_if(loudness, isHeard) - loudness.begin();
    EXPECT_NEAR(light.size(), 45, 1);
    EXPECT_NEAR(static_cast<float>(seen) / 30, 1, 0.04f);
    EXPECT_NEAR(static_cast<float>(heard) / 44100, 1, 0.04f);
}

TEST_F(Films, OneWithAMistakeIsNotMade) {
    write(R"(film 0.2 blend=0
    0.1  Bell.sound=gong
)");
    EXPECT_THROW(makeFilm("Flash", folder / "film.webm", 90), std::runtime_error);
    EXPECT_FALSE(std::filesystem::exists(folder / "film.webm"));
}

}  // namespace
