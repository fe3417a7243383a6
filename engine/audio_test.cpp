/*
 * Plays made-up tones through the mixer and measures the samples that come back. Time passes
 * either in frames, with steps() at 60 a second, or directly with mixer.advance(), which also
 * returns what would have been heard. tone() supplies the input, loudest() measures the level
 * within a span of seconds, and sharpest() finds clicks. Other tests damage files, or move a
 * source through hiding, showing and destruction.
 */
#include "engine/audio.h"

#include <gtest/gtest.h>
#include <ogg/ogg.h>

#include <cmath>
#include <fstream>
#include <numbers>

#include "engine/audio_clip.h"
#include "engine/audio_source.h"
#include "engine/game.h"
#include "engine/log.h"
#include "engine/recording.h"
#include "engine/test_folder.h"
#include "engine/test_mutations.h"
#include "tools/workshop/sounds/ogg.h"

namespace audio_test {

/// A tone of whole waves, so that it can go round without a seam.
AudioClip tone(float seconds, float pitch = 441, float loudness = 0.5f) {
    std::vector<float> samples(static_cast<size_t>(std::lround(seconds * 44100)));
    for (size_t i = 0; i < samples.size(); i++)
        samples[i] = loudness * std::sin(2 * std::numbers::pi_v<float> * pitch * static_cast<float>(i) / 44100);
    return AudioClip::fromSamples(samples);
}

float loudest(const std::vector<float>& samples, float from = 0, float to = 1e6f) {
    float most = 0;
    for (size_t i = 0; i < samples.size(); i++)
        if (float at = static_cast<float>(i) / 44100; at >= from && at < to) most = std::max(most, std::abs(samples[i]));
    return most;
}
/// The sharpest bend: 0.002 in a tone of 441 Hz, ten times more in a click.
float sharpest(const std::vector<float>& samples) {
    float most = 0;
    // The second difference of a sine is at most its loudness times the square of its step: 0.5 *
    // (2 * pi * 441 / 44100)^2 = 0.00197. A jump in the wave shows up at nearly its full height.
    for (size_t i = 2; i < samples.size(); i++) most = std::max(most, std::abs(samples[i] - 2 * samples[i - 1] + samples[i - 2]));
    return most;
}
constexpr float click = 0.02f;

struct Audio : testing::Test {
    void SetUp() override { game::reset(); }
    void TearDown() override {
        game::reset();
        setLogListener({});
    }
    static void steps(int count) {
        for (int i = 0; i < count; i++) game::step();
    }
};

TEST_F(Audio, ASoundEndsWithItsLengthInGameTime) {
    Voice voice = mixer.play(tone(0.5f));
    Voice late = mixer.play(tone(0.5f), {.delay = 0.25f});
    // 15 frames of 1/60 second are 0.25 seconds. The first sound must still be there after 29
    // frames and gone after 30; the late one ends at 0.75 seconds, which is frame 45, and is asked
    // at frame 46.
    steps(15);
    EXPECT_NEAR(voice.position(), 0.25f, 0.002f);
    steps(14);
    EXPECT_TRUE(voice.isPlaying());
    steps(1);
    EXPECT_FALSE(voice.isPlaying());
    EXPECT_TRUE(late.isPlaying());
    steps(16);
    EXPECT_FALSE(late.isPlaying());
}

TEST_F(Audio, NothingClicks) {
    Voice voice = mixer.play(tone(1), {.isLooping = true});
    // Goes past the end of the clip once, so that the seam of the loop is among what is checked
    // for clicks.
    auto heard = mixer.advance(1.5f);
    EXPECT_NEAR(loudest(heard, 0.1f), 0.5f, 0.01f);
    auto then = [&](float seconds) {
        auto more = mixer.advance(seconds);
        heard.insert(heard.end(), more.begin(), more.end());
        // Only the last 0.05 seconds are measured, when a change has had time to settle. All
        // samples still go into heard, so that sharpest() sees the changes themselves.
        return loudest(more, seconds - 0.05f);
    };
    // 0.1234 seconds are 54.4 waves, so the jump lands in the middle of one.
    voice.setPosition(0.1234f);
    then(0.2f);
    voice.pause();
    EXPECT_EQ(then(0.2f), 0);
    float place = voice.position();
    then(0.2f);
    EXPECT_EQ(voice.position(), place);
    EXPECT_FALSE(voice.isPlaying());
    voice.resume();
    EXPECT_GT(then(0.2f), 0.4f);
    voice.setVolume(0.3f);
    EXPECT_NEAR(then(0.2f), 0.15f, 0.01f);
    voice.stop();
    EXPECT_FALSE(voice);
    EXPECT_EQ(then(0.2f), 0);
    mixer.play(tone(0.2006f));  // breaks off in the middle of a wave
    then(0.4f);
    EXPECT_LT(sharpest(heard), click);
}

/// As a film does that is held up by the network.
TEST_F(Audio, WhatWaitsForItsSamplesCanStillJumpAndEnd) {
    auto samples = std::make_shared<Samples>(44100);
    samples->ready = 22050;
    // Sees whether the samples are let go without keeping them alive itself.
    std::weak_ptr<Samples> kept = samples;
    Voice voice = mixer.play(clipOf(Recording::filling(std::move(samples), 44100)));
    // A whole second passes, but only 22,050 of 44,100 samples are ready, so the place stays at
    // 0.5 seconds.
    steps(60);
    EXPECT_NEAR(voice.position(), 0.5f, 0.01f);
    EXPECT_FLOAT_EQ(loudest(mixer.advance(0.1f)), 0) << "nobody else waits for them";
    voice.setPosition(0.1f);
    steps(6);
    EXPECT_NEAR(voice.position(), 0.2f, 0.01f);
    // Runs into the gap at 0.5 seconds again, so that the voice is stopped while it waits.
    steps(60);
    voice.stop();
    steps(2);
    mixer.play(tone(0.1f));
    EXPECT_TRUE(kept.expired()) << "it holds one of the voices, and its memory, for good";
}

TEST_F(Audio, PitchChangesHowFastASoundIsOver) {
    Voice high = mixer.play(tone(0.5f), {.pitch = 2});
    // At twice the speed 0.2 seconds take it to 0.4 in the clip, and its half second is over after
    // 0.25.
    mixer.advance(0.2f);
    EXPECT_NEAR(high.position(), 0.4f, 0.005f);
    mixer.advance(0.06f);
    EXPECT_FALSE(high.isPlaying());
}

TEST_F(Audio, ManySoundsAtOnceStayBelowTheLimitWithoutTearing) {
    // Six equal waves of 0.5 would add up to 3.
    for (int i = 0; i < 6; i++) mixer.play(tone(0.5f), {.delay = 0.1f});
    auto heard = mixer.advance(0.5f);
    EXPECT_GT(loudest(heard), 0.8f);
    EXPECT_LE(loudest(heard), 0.901f);
    EXPECT_LT(sharpest(heard), click) << "a wave cut off at the top bends far more";
}

TEST_F(Audio, AllElseStepsBackForAWord) {
    for (auto [group, lower] : {std::pair{SoundGroup::music, -9.1f}, std::pair{SoundGroup::effects, -14.f}}) {
        mixer.play(tone(9), {.group = group});
        mixer.advance(0.5f);
        float before = loudest(mixer.advance(0.1f));
        // The word itself is nearly silent, so that what is measured is the sound under it.
        mixer.play(tone(1, 441, 0.001f), {.group = SoundGroup::speech});
        mixer.advance(0.08f);
        // In decibels: -9.1 leaves about 0.35 of the loudness, -14 about 0.2.
        EXPECT_NEAR(20 * std::log10(loudest(mixer.advance(0.1f)) / before), lower, 0.2f) << "at once, or its first letter drowns";
        // Takes the time to 1.38 seconds after the word began, 0.38 after its end, when the old
        // level must be back.
        mixer.advance(1.2f);
        EXPECT_NEAR(loudest(mixer.advance(0.1f)), before, 0.01f);
        mixer.stopAll();
    }
}

TEST_F(Audio, AWordEndsTheOneBefore) {
    Voice first = mixer.play(tone(2), {.group = SoundGroup::speech});
    Voice third = mixer.play(tone(2), {.delay = 1, .group = SoundGroup::speech});
    mixer.advance(0.5f);
    Voice second = mixer.play(tone(2), {.group = SoundGroup::speech});
    auto heard = mixer.advance(0.2f);
    EXPECT_LT(sharpest(heard), click);
    EXPECT_FALSE(first);
    // The third still waits for its delay. A word that has not begun neither ends another nor is
    // ended by one that starts before it.
    EXPECT_TRUE(second && third);
    mixer.advance(0.5f);
    EXPECT_FALSE(second);
    EXPECT_TRUE(third);
}

TEST_F(Audio, ThereIsOnePieceOfMusic) {
    Voice first = mixer.playMusic(tone(1));
    mixer.advance(0.6f);
    Voice second = mixer.playMusic(tone(2));
    mixer.advance(0.6f);
    // Music goes round by default, so the first piece can only have ended because the second took
    // its place.
    EXPECT_FALSE(first);
    EXPECT_TRUE(second.isPlaying());
    EXPECT_TRUE(mixer.music().isPlaying());
    mixer.setMuted(SoundGroup::music, true);
    mixer.advance(0.5f);
    EXPECT_EQ(loudest(mixer.advance(0.1f)), 0);
    mixer.setMuted(SoundGroup::music, false);
    mixer.stopAll();
    EXPECT_FALSE(mixer.music());
}

TEST_F(Audio, AMissingSoundIsSilentAndLogged) {
    std::vector<std::string> lines;
    setLogListener([&](std::string_view line) { lines.emplace_back(line); });
    int mistakes = 0;
    setMistakeListener([&](std::string_view) { mistakes++; });
    std::vector<std::string> asked;
    mixer.setListener([&](const AudioClip& clip) { asked.push_back(clip.name()); });
    EXPECT_FALSE(mixer.play("no-such-sound").isPlaying());
    EXPECT_FALSE(mixer.play(AudioClip()).isPlaying());
    EXPECT_FALSE(AudioClip::fromFile("nowhere/note.wav"));
    // The listener hears of a name that does not exist, but not of the empty clip. The file that
    // is missing never became a clip with a name.
    EXPECT_EQ(asked, std::vector<std::string>{"no-such-sound"});
    EXPECT_EQ(lines.size(), 2u);
    EXPECT_EQ(mistakes, 1) << "a misspelt name fails the test that plays it";
    setMistakeListener({});
}

TEST_F(Audio, NoDamagedSoundEndsTheApp) {
    setLogListener([](auto) {});
    TestFolder folder;
    std::vector<float> samples(10'000);
    for (size_t i = 0; i < samples.size(); i++) samples[i] = std::sin(static_cast<float>(i * i % 5000) / 100);
    int opened = 0;
    forMutations(toOgg(samples, {.isLoop = true}), 1000, [&](std::string bad) {
        // With the right sums its damage gets further.
        constexpr size_t head = 27;
        for (size_t at = 0; at + head < bad.size() && bad.compare(at, 4, "OggS") == 0;) {
            auto start = reinterpret_cast<unsigned char*>(&bad[at]);
            long length = head + start[head - 1], body = 0;
            for (long i = head; i < length && at + i < bad.size(); i++) body += start[i];
            // A page that claims more than there is ends the repair; the rest stays as damaged as
            // it is.
            if (at + length + body > bad.size()) break;
            ogg_page page{start, length, start + length, body};
            // Writes the new sum into the header, which lies in the text itself.
            ogg_page_checksum_set(&page);
            at += length + body;
        }
        std::filesystem::remove(folder / "damaged.ogg");  // writing over it would wait for the disk
        std::ofstream(folder / "damaged.ogg", std::ios::binary) << bad;
        auto recording = Recording::open(folder / "damaged.ogg");
        if (!recording) return;
        // A file can open well and still be damaged further on, so all of it has to be read.
        recording->samples()->waitForAll();
        opened++;
    });
    // If every damaged file were refused at once, the reading behind that would go untested.
    EXPECT_GT(opened, 0);
}

TEST_F(Audio, ARecordingComesBackFromItsFile) {
    TestFolder folder;
    std::vector<float> recorded;
    for (int i = 0; i < 8000; i++) recorded.push_back(0.4f * std::sin(static_cast<float>(i) / 20));
    ASSERT_TRUE(writeWav(folder / "note.wav", recorded, 16000));
    AudioClip clip = AudioClip::fromFile(folder / "note.wav");
    // 8,000 samples at 16,000 a second.
    EXPECT_FLOAT_EQ(clip.length(), 0.5f);
    Voice voice = mixer.play(clip);
    EXPECT_NEAR(loudest(mixer.advance(0.4f)), 0.4f, 0.02f);
    EXPECT_NEAR(voice.position(), 0.4f, 0.002f);
    // Thirty bytes are too few even for the header of a WAV file.
    writeFile(folder / "torn.wav", readFile(folder / "note.wav")->substr(0, 30));
    EXPECT_FALSE(AudioClip::fromFile(folder / "torn.wav"));
}

TEST_F(Audio, ASourceIsHeardOnlyWhileItIsShown) {
    Ref<Object> bell = createObject("Bell");
    auto source = bell->add<AudioSource>();
    source->clip = tone(1);
    source->isLooping = true;
    source->play();
    // One and a half seconds, longer than the clip, so it must have gone round.
    steps(90);
    EXPECT_TRUE(source->isPlaying());
    bell->scene().isAside = true;
    // Gives the source a frame to notice that its scene is aside before the time is taken.
    steps(2);
    float time = source->time();
    steps(10);
    EXPECT_EQ(source->time(), time);
    bell->scene().isAside = false;
    steps(10);
    EXPECT_GT(source->time(), time);
    bell->hide();
    EXPECT_FALSE(source->isPlaying());
    source->play();
    EXPECT_FALSE(source->isPlaying());
    bell->show();
    source->play();
    bell->destroy();
    steps(1);
    // The first 0.1 seconds are left out, so that the sound may fade instead of breaking off.
    EXPECT_EQ(loudest(mixer.advance(0.2f), 0.1f), 0);
}

}  // namespace audio_test
