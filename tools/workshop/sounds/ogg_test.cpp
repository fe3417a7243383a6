/*
 * Encodes made-up sine tones with toOgg, writes them into a content folder of the test's own and
 * plays them through the engine's mixer, so that encoder, file layout and playback are checked
 * together. The fixture redirects the content folder and collects log lines, and puts both back
 * afterwards. Tests add their files first, then step the mixer by hand and either measure the
 * samples it returns or look at what was logged.
 */
#include "tools/workshop/sounds/ogg.h"

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <set>

#include "engine/audio.h"
#include "engine/content.h"
#include "engine/game.h"
#include "engine/log.h"
#include "engine/test_folder.h"

namespace ogg_test {

namespace fs = std::filesystem;

// A sine at half of full scale. The usual 441 Hz takes exactly 100 samples a wave, so a tone of
// one second holds 441 whole waves and its end runs on into its start.
std::vector<float> tone(float seconds, float pitch = 441) {
    std::vector<float> samples(static_cast<size_t>(seconds * 44100));
    for (size_t i = 0; i < samples.size(); i++) samples[i] = 0.5f * std::sin(6.2831853f * pitch * static_cast<float>(i) / 44100);
    return samples;
}

/// A content folder of its own, with the sounds that a test needs.
struct SoundFiles : testing::Test {
    // Read while the fixture is constructed, before SetUp changes the folder, so that TearDown can
    // restore it.
    fs::path before = contentFolder();
    TestFolder folder;
    std::vector<std::string> lines;

    void SetUp() override {
        game::reset();
        setContentFolder(folder.path);
        setLogListener([&](std::string_view line) { lines.emplace_back(line); });
    }
    void TearDown() override {
        game::reset();
        // The listener writes into lines, which goes with the fixture, so it has to be replaced
        // here.
        setLogListener({});
        setContentFolder(before);
    }
    void add(const std::string& name, const std::string& bytes) const { writeFile((folder / "sounds") / (name + ".ogg"), bytes); }
};

TEST_F(SoundFiles, VariantsNeverComeTwiceInARow) {
    for (int i = 1; i <= 3; i++)
        add("effects/pop-" + std::to_string(i), toOgg(tone(0.1f * static_cast<float>(i)), {.spread = 3}));
    int before = 0;
    std::set<float> lengths;
    for (int i = 0; i < 40; i++) {
        Voice voice = mixer.play("pop");
        float seconds = 0;
        for (; voice.isPlaying(); seconds += 0.002f) mixer.advance(0.002f);
        // The three pops last 0.1, 0.2 and 0.3 seconds, so the length tells which one played:
        // 0.206 seconds rounds to variant 2.
        int variant = static_cast<int>(std::lround(seconds * 10));
        EXPECT_NE(variant, before);
        before = variant;
        lengths.insert(std::round(seconds * 500));
        EXPECT_NEAR(seconds, 0.1f * static_cast<float>(variant), 0.014f) << "a pop is at most 3% faster or slower";
    }
    // Lengths are counted in steps of 2 ms. Without spread each pop would fall on one step or the
    // one beside it, which makes six at most.
    EXPECT_GT(lengths.size(), 6u);
}

TEST_F(SoundFiles, ALoopGoesRoundWithoutASeam) {
    add("loops/hum", toOgg(tone(1), {.isLoop = true}));
    AudioClip hum = "hum";
    EXPECT_FLOAT_EQ(hum.length(), 1);
    mixer.play(hum, {.isLooping = true});
    mixer.advance(0.5f);
    auto heard = mixer.advance(3);
    float sharpest = 0;
    // The second difference is 0 on a straight line and at most 0.5 * (2 pi / 100)^2, about 0.002,
    // on this sine. The three seconds heard pass the end of the clip three times.
    for (size_t i = 2; i < heard.size(); i++) sharpest = std::max(sharpest, std::abs(heard[i] - 2 * heard[i - 1] + heard[i - 2]));
    EXPECT_LT(sharpest, 0.004f) << "the tone itself bends by 0.002, and a seam by ten times that";
}

TEST_F(SoundFiles, ALoopPlayedOnceFadesAtItsEnd) {
    add("loops/hum", toOgg(tone(1), {.isLoop = true}));
    mixer.play("hum");
    auto heard = mixer.advance(1);
    auto loudest = [&](float from, float to) {
        float most = 0;
        for (auto i = static_cast<size_t>(from * 44100); i < static_cast<size_t>(to * 44100); i++)
            most = std::max(most, heard[i]);
        return most;
    };
    EXPECT_NEAR(loudest(0.6f, 0.7f), 0.5f, 0.01f);
    // The bounds would fit a straight fade over the last 0.2 seconds: 0.25 is left at 0.9 and 0.05
    // at 0.98.
    EXPECT_LT(loudest(0.9f, 1), 0.27f);
    EXPECT_LT(loudest(0.98f, 1), 0.06f);
}

TEST_F(SoundFiles, LoopingWhatEndsIsAMistake) {
    add("effects/thud", toOgg(tone(0.2f)));
    add("loops/hum", toOgg(tone(1), {.isLoop = true}));
    mixer.play("hum", {.isLooping = true});
    mixer.play("thud");
    EXPECT_TRUE(lines.empty());
    mixer.play("thud", {.isLooping = true});
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_NE(lines[0].find("thud"), lines[0].npos);
}

TEST_F(SoundFiles, WordsAreSaidInTheLanguageInForce) {
    add("words/english/red", toOgg(tone(0.3f)));
    add("words/deutsch/red", toOgg(tone(0.4f)));
    add("words/english/blue", toOgg(tone(0.5f)));
    AudioClip red = "words/red", blue = "words/blue";
    EXPECT_NEAR(red.length(), 0.3f, 0.001f);
    setSpokenLanguage("deutsch");
    EXPECT_NEAR(red.length(), 0.4f, 0.001f);
    // There is no blue in deutsch, so the english one has to be found.
    EXPECT_NEAR(blue.length(), 0.5f, 0.001f);
    setSpokenLanguage("english");
}

TEST_F(SoundFiles, ADamagedFileIsLoggedAndTheRestIsPlayed) {
    std::string whole = toOgg(tone(10)), torn = whole;
    // Damages 300 bytes in the middle and leaves the start intact, so that playing begins and the
    // fault shows only on the way.
    for (size_t i = torn.size() / 2; i < torn.size() / 2 + 300; i++) torn[i] = static_cast<char>(i * 7);
    add("effects/whole", whole);
    add("effects/torn", torn);
    add("effects/noise", "this is no sound");
    EXPECT_FALSE(mixer.play("noise").isPlaying());
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_NE(lines[0].find("noise.ogg"), lines[0].npos);
    EXPECT_TRUE(mixer.play("torn").isPlaying());
    mixer.advance(10.1f);
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_NE(lines[1].find("torn.ogg"), lines[1].npos);
    mixer.play("whole");
    mixer.advance(10.1f);
    EXPECT_EQ(lines.size(), 2u);
}

TEST_F(SoundFiles, TwoRunsSoundTheSame) {
    for (int i = 1; i <= 3; i++)
        add("effects/pop-" + std::to_string(i), toOgg(tone(0.1f, 300.f * static_cast<float>(i)), {.spread = 3}));
    auto run = [] {
        mixer.reset();
        std::vector<float> heard;
        for (int i = 0; i < 10; i++) {
            // Delay and pop together outlast the step of 0.1 seconds, so neighbouring pops overlap
            // and the mix is compared too.
            mixer.play("pop", {.delay = 0.02f});
            auto more = mixer.advance(0.1f);
            heard.insert(heard.end(), more.begin(), more.end());
        }
        return heard;
    };
    auto first = run();
    EXPECT_EQ(first, run());
}

}  // namespace ogg_test
