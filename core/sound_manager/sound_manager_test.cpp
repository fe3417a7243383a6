#include "core/sound_manager/sound_manager.h"

#include <gtest/gtest.h>

#include "core/sound_manager/sparing.h"
#include "core/test_app.h"

namespace {

AudioClip tone(float seconds) { return AudioClip::fromSamples(std::vector<float>(static_cast<size_t>(seconds * 44100), 0.1f)); }

struct SoundManagers : testing::Test {
    TestApp app;
    SoundManager& sounds = *SoundManager::instance;
    AudioClip chirp = tone(1), click = tone(0.2f), music = tone(5);
    std::vector<AudioClip> heard;

    void SetUp() override {
        sounds.buttonSound = {click};
        sounds.menuMusic = music;
        mixer.setListener([this](auto& clip) { heard.push_back(clip); });
    }
    int playing(const AudioClip& clip) const {
        return static_cast<int>(std::count_if(sounds.effectSources.begin(), sounds.effectSources.end(),
                                              [&](auto& source) { return source->isPlaying() && source->clip == clip; }));
    }
};

}  // namespace

TEST_F(SoundManagers, ThePoolGrowsOnlyWhenAllAreBusy) {
    for (int i = 0; i < 6; i++) play(chirp, {.overlaps = true});
    EXPECT_EQ(playing(chirp), 6);
    EXPECT_EQ(sounds.effectSources.size(), 6u);
    TestApp::wait(1.1f);
    for (int i = 0; i < 6; i++) play(chirp, {.overlaps = true});
    EXPECT_EQ(sounds.effectSources.size(), 6u);
}

TEST_F(SoundManagers, AnEffectIsNotDoubledUnlessAsked) {
    play(chirp, {.loops = true});
    play(chirp, {.loops = true});
    EXPECT_EQ(playing(chirp), 1);
    play(chirp, {.loops = true, .overlaps = true});
    EXPECT_EQ(playing(chirp), 2);
    hush(chirp);
    TestApp::wait(0.1f);
    EXPECT_EQ(playing(chirp), 0);
}

TEST_F(SoundManagers, AWipingFingerIsNotHeardInEveryFrame) {
    for (int i = 0; i < 60; i++) {
        playApart(chirp, 0.25f);
        game::step();
    }
    EXPECT_EQ(heard.size(), 4u);
}

TEST_F(SoundManagers, ASceneChangeSilencesEffectsForHalfASecond) {
    play(chirp, {.loops = true});
    sounds.stopSounds();
    TestApp::wait(0.4f);
    play(chirp, {.loops = true});
    EXPECT_EQ(playing(chirp), 0);
    TestApp::wait(0.2f);
    play(chirp, {.loops = true});
    EXPECT_EQ(playing(chirp), 1);
}

TEST_F(SoundManagers, TheGrownUpsSwitchesAreKept) {
    sounds.initialize();
    EXPECT_TRUE(mixer.music()) << "a new child hears everything";
    GameManager::gameLoadTimes = 1;
    sounds.toggleMusic();
    sounds.toggleSound();
    heard.clear();
    play(chirp);
    sounds.playButtonSound(0);
    sounds.playMusic(music, true);
    sounds.initialize();
    EXPECT_TRUE(heard.empty());
    EXPECT_FALSE(GameManager::instance->gameData.isMusicOn || GameManager::instance->gameData.isSoundOn);

    // A record that came back from a backup switches them on again.
    GameManager::instance->gameData.isMusicOn = GameManager::instance->gameData.isSoundOn = true;
    sounds.initialize();
    sounds.playButtonSound(0);
    EXPECT_EQ(heard, (std::vector{music, click}));
}

TEST_F(SoundManagers, TheRecordedWelcomeIsPlayed) {
    writeWav(app.folder / "MotherNote.wav", std::vector<float>(44100, 0.1f));
    sounds.initialize();
    EXPECT_EQ(heard.size(), 2u);
    setLogListener([](auto) {});
    writeFile(app.folder / "MotherNote.wav", "no sound");
    sounds.initialize();
    EXPECT_EQ(heard.size(), 3u) << "only the music";
}
