/*
 * Plays films made on the spot and compares the picture on the screen with the film's time. The
 * test film carries the number of each picture as eight bars, which `seen` reads back from a
 * screenshot, and one beep a second. Without a sound device time follows `game::step`, so counted
 * steps give exact positions; with the device or the network, `waitFor` lets real time pass as
 * well. The events are gathered as words in `heard`, whose order is checked.
 */
#include "engine/film/film.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/film/film_reader.h"
#include "engine/film/test_film.h"
#include "engine/log.h"
#include "engine/test_folder.h"
#include "engine/test_server.h"
#include "engine/window.h"

namespace {

struct FilmTest : testing::Test {
    void SetUp() override {
        game::reset();
        // Six seconds at 30 pictures a second are 180 pictures, whose numbers fit into the eight
        // bars.
        makeTestFilm(folder / "film.webm", 6);
        createObject("Camera")->add<Camera>();
        film = createObject("Film")->add<Film>();
        film->area = {32, 10};
        film->onOpened.listen(film.get(), [this] { heard += "opened "; });
        film->onEnded.listen(film.get(), [this] { heard += "ended "; });
        film->onFailed.listen(film.get(), [this] { heard += "failed "; });
        setLogListener([](auto) {});
    }
    void TearDown() override {
        game::reset();
        setLogListener({});
    }

    static void steps(int count) {
        for (int i = 0; i < count; i++) game::step();
    }
    /// The number of the picture on the screen; -1 if there is none.
    static int seen() {
        Texture screen = screenshot(320, 180);
        int number = 0;
        for (int bar = 0; bar < 8; bar++) {
            // The middle of each bar, which is 40 pixels wide. Bars 0 and 2 being bright means 1 +
            // 4, picture 5.
            Pixel pixel = screen.at(20 + 40 * bar, 90);
            // The bars are grey. A coloured pixel is the background, so no film is drawn there.
            if (std::abs(pixel.r - pixel.b) > 30) return -1;
            if (pixel.r > 128) number += 1 << bar;
        }
        return number;
    }
    /// The network needs real time.
    bool waitFor(const std::function<bool()>& isTrue) {
        // At least 3 ms a try, so it gives up after nine seconds or somewhat more.
        for (int tries = 0; tries < 3000 && !isTrue(); tries++) {
            poll(nullptr, 0, 3);
            game::step();
        }
        return isTrue();
    }

    TestFolder folder;
    Ref<Film> film;
    std::string heard;
};

TEST_F(FilmTest, ThePictureBelongsToTheSoundWhateverTheChildDoes) {
    film->open(folder / "film.webm");
    // One step is enough, for without a sound device the frame waits for the opening.
    steps(1);
    EXPECT_NEAR(film->length(), 6, 0.05f);
    auto expectInStep = [&](const std::string& when) {
        // Slightly more than the 0.033 seconds that one picture lasts.
        EXPECT_NEAR(static_cast<float>(seen()) / 30, film->position(), 0.04f) << when;
    };
    // Far and near, forwards and backwards, to both sides of a picture's beginning and to a moment
    // within the same picture.
    for (float to : {0.5f, 5.f, 4.9f, 0.f, 3.99f, 2.01f, 2.f, 5.5f, 1.f, 1.03f, 3.f, 0.1f}) {
        film->jump(to);
        steps(7);
        // Seven steps of a sixtieth are 0.117 seconds.
        EXPECT_NEAR(film->position(), to + 7 / 60.f, 0.03f);
        expectInStep("after a jump to " + std::to_string(to));
        film->pause();
        steps(30);
        float held = film->position();
        steps(30);
        EXPECT_EQ(film->position(), held);
        // The time has to stay where the jump put it, and the picture has to change although
        // nothing plays.
        film->jump(to);
        steps(3);
        EXPECT_NEAR(film->position(), to, 0.001f);
        expectInStep("after a jump in the pause");
        film->play();
        steps(20);
        expectInStep("after a pause");
    }
    // 30 steps are half a second, so it passes the end at 6.
    film->jump(5.9f);
    steps(30);
    EXPECT_EQ(heard, "opened ended ");
    film->isLooping = true;
    // It has ended, so the jump must also start the sound again. From 5.5, one second leads over
    // the end to 0.5.
    film->jump(5.5f);
    steps(60);
    // Neither the jump nor the repetition may send an event again.
    EXPECT_EQ(heard, "opened ended ");
    EXPECT_NEAR(film->position(), 0.5f, 0.06f);
    expectInStep("after the end");
    film->hide();
    EXPECT_FALSE(film->isOpen());
}

TEST_F(FilmTest, EachBeepIsHeardWithItsPicture) {
    auto reader = readFilm(std::make_shared<FilmFile>(folder / "film.webm"));
    reader->waitForEnd();
    ASSERT_TRUE(reader->isWhole());
    std::vector<float> beeps;
    // Less than -0.5, so that a beep at 0 counts.
    float last = -1;
    for (size_t i = 0; i < reader->sound->values.size(); i++) {
        if (std::abs(reader->sound->values[i]) < 8000) continue;
        float time = static_cast<float>(i) / static_cast<float>(reader->soundRate);
        // A wave passes through quiet values, too. Only after half a second without a loud one
        // does a new beep begin, so each is counted once.
        if (time > last + 0.5f) beeps.push_back(time);
        last = time;
    }
    ASSERT_EQ(beeps.size(), 6u);
    for (size_t i = 0; i < beeps.size(); i++) EXPECT_NEAR(beeps[i], static_cast<float>(i), 0.01f);
}

/// Then nobody waits for its pictures.
TEST_F(FilmTest, KeepsUpWithASoundDevice) {
    // SDL reads this when the device is opened, so it comes first. The dummy driver takes the
    // sound at its real speed but plays nothing.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(mixer.open());
    film->open(folder / "film.webm");
    for (float to : {1.f, 4.f, 3.f}) {
        ASSERT_TRUE(waitFor([&] { return film->isOpen(); }));
        film->jump(to);
        ASSERT_TRUE(waitFor([&] { return film->position() > to + 0.5f; }));
        // A busy machine may show a picture late, but not for long.
        EXPECT_TRUE(waitFor([&] { return std::abs(static_cast<float>(seen()) / 30 - film->position()) < 0.2f; }));
    }
}

TEST_F(FilmTest, IsSeenWhileItArrives) {
    TestServer server;
    std::string bytes = readFile(folder / "film.webm").value();
    // The server keeps back the second half until `release`.
    server.on("/film.webm", [&](auto&) { return TestServer::Answer{.body = bytes, .holdAt = bytes.size() / 2}; });
    film->open(server / "film.webm");
    EXPECT_TRUE(film->isWaiting());
    ASSERT_TRUE(waitFor([&] { return film->position() > 1; }));
    // The first half is played up, and then the film has to say that it waits instead of ending.
    ASSERT_TRUE(waitFor([&] { return film->isWaiting(); }));
    float held = film->position();
    steps(60);
    // A time that ran on would be a second further after 60 steps.
    EXPECT_NEAR(film->position(), held, 0.1f);
    EXPECT_EQ(heard, "opened ");
    server.release();
    ASSERT_TRUE(waitFor([&] { return heard == "opened ended "; })) << heard;
}

// The events tell two failures apart: half a film is opened and fails where it breaks off, while
// what is no film never opens.
TEST_F(FilmTest, WhatCannotBeSeenSaysSo) {
    TestServer server;
    std::string bytes = readFile(folder / "film.webm").value();
    writeFile(folder / "torn.webm", bytes.substr(0, bytes.size() / 2));
    writeFile(folder / "page.webm", "<html>Please sign in to this network</html>");
    server.on("/torn.webm", [&](auto&) { return TestServer::Answer{.body = bytes, .cutAt = bytes.size() / 2}; });
    // The body is a good film, so the status alone must make it fail.
    server.on("/gone.webm", [&](auto&) { return TestServer::Answer{.status = 404, .body = bytes}; });
    struct Case {
        std::string place, heard;
    };
    for (auto& [place, expected] : {Case{folder / "torn.webm", "opened failed "}, Case{folder / "page.webm", "failed "},
                                    Case{folder / "none.webm", "failed "}, Case{server / "torn.webm", "opened failed "},
                                    Case{server / "gone.webm", "failed "}}) {
        // `open` closes the former film, which sends no event, so what is heard from here on
        // belongs to this place.
        heard.clear();
        film->open(place);
        // The result is not needed, as the comparison below also fails if nothing came.
        waitFor([&] { return heard.ends_with("failed "); });
        EXPECT_EQ(heard, expected) << place;
    }
    EXPECT_NO_THROW(checkFilm(folder / "film.webm"));
    for (auto file : {"torn.webm", "page.webm", "none.webm"}) EXPECT_ANY_THROW(checkFilm(folder / file)) << file;
}

/// Also one that ends within the vectors of the converter.
TEST_F(FilmTest, MayHaveAnyWidth) {
    // A row of 24 pixels has 96 bytes, which is no multiple of a vector of 64. The film has no
    // sound either, so silence must keep its time.
    std::string command = "ffmpeg -v error -nostdin -f lavfi -i color=s=24x16:r=30:d=1 -c:v libvpx -deadline realtime ";
    ASSERT_EQ(std::system((command + (folder / "narrow.webm").string()).c_str()), 0);
    film->open(folder / "narrow.webm");
    steps(90);
    EXPECT_EQ(heard, "opened ended ");
}

/// Empty pictures take a hundred times more memory than their bytes.
TEST_F(FilmTest, OneWithCountlessPicturesIsRefused) {
    // 1000 pictures in two seconds, where 60 × (2 + 1) = 180 are allowed.
    std::string command = "ffmpeg -v error -nostdin -f lavfi -i color=s=16x16:r=500:d=2 -c:v libvpx -deadline realtime ";
    ASSERT_EQ(std::system((command + (folder / "quick.webm").string()).c_str()), 0);
    EXPECT_ANY_THROW(checkFilm(folder / "quick.webm"));
}

}  // namespace
