/*
 * Plays short constant tones through the real sound manager and steps the game by hand, then
 * checks the outcome in three ways: which sources are playing, which clips have begun, and how
 * loud the mixed output is. The fixture opens a fresh app for each test, gives the manager a click
 * and some music, and collects every clip the mixer reports. Scene tests write their own scenes
 * first and need a few steps after each change before they look.
 */
#include "core/sound_manager/sound_manager.h"

#include <gtest/gtest.h>

#include "core/sound_manager/sparing.h"
#include "core/test_app.h"

namespace {

// One second makes 44100 samples, all at 0.1. The loudness tests therefore take a peak above 0.05,
// half that level, as heard.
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
    // Counts sources rather than clips begun, so a clip that has ended or been hushed no longer
    // counts.
    static int playing(const AudioClip& clip) {
        auto plays = [&](auto& source) { return source->isPlaying() && source->clip == clip; };
        return static_cast<int>(std::ranges::count_if(findAll<AudioSource>(), plays));
    }
    /// How loud it gets meanwhile.
    static float loudest(float seconds) {
        // Takes the peak of the absolute samples while the game runs for the given time; 0 means
        // that nothing at all came out.
        float most = 0;
        mixer.setRecorder([&](auto& samples) {
            for (float one : samples) most = std::max(most, std::abs(one));
        });
        TestApp::wait(seconds);
        // The recorder refers to the local peak, so it has to go before this returns.
        mixer.setRecorder({});
        return most;
    }
};

}  // namespace

TEST_F(SoundManagers, ThePoolGrowsOnlyWhenAllAreBusy) {
    for (int i = 0; i < 6; i++) play(chirp, {.overlaps = true});
    EXPECT_EQ(playing(chirp), 6);
    EXPECT_EQ(sounds.effectSources.size(), 6u);
    // Longer than the one-second chirp, so all six sources are idle again and the second round
    // must reuse them.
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
    // Sixty frames are one second. With a gap of 0.25 the chirp can begin at about 0, 0.25, 0.5
    // and 0.75 seconds, which makes four.
    for (int i = 0; i < 60; i++) {
        playApart(chirp, 0.25f);
        game::step();
    }
    EXPECT_EQ(heard.size(), 4u);
}

TEST_F(SoundManagers, ALoopEndsWithItsScene) {
    app.writeScene("Game", "");
    app.writeScene("OnTop", "");
    openScene("Game");
    TestApp::wait(0.1f);
    // This loop begins in Game and the music below begins after OnTop was added, so closing OnTop
    // may end only the music.
    play(chirp, {.loops = true});
    play(click);
    addScene("OnTop");
    TestApp::wait(0.1f);
    play(music, {.loops = true});
    closeScene("OnTop");
    TestApp::wait(0.1f);
    EXPECT_EQ(playing(music), 0);
    EXPECT_EQ(playing(chirp), 1);
    // The click lasts 0.2 seconds and is looked for 0.1 seconds later, so it must live through the
    // change of scene that ends the loop.
    play(click);
    openScene("Game");
    TestApp::wait(0.1f);
    EXPECT_EQ(playing(chirp), 0);
    EXPECT_EQ(playing(click), 1) << "what ends by itself may do so";
}

TEST_F(SoundManagers, AnOldSceneIsSilentBehindTheLoadingPicture) {
    app.writeScene("Game", R"(<object name="Bell"><AudioSource isLooping="yes"/></object>)");
    app.writeScene("Menu", "");
    openScene("Game");
    TestApp::wait(0.1f);
    auto bell = findFirst<AudioSource>();
    bell->clip = chirp;
    bell->play();
    play(chirp, {.loops = true});
    EXPECT_GT(loudest(0.2f), 0.05f);

    bool isLoaded = false;
    // Stands in for loading: it stays at one half until the flag is set, which keeps the loading
    // picture up as long as the test needs. The real function is put back below, since it is
    // shared by all tests.
    auto preload = std::exchange(game::preload, [&](auto&) { return isLoaded ? 1.f : 0.5f; });
    GameManager::instance->goToScene("Menu");
    TestApp::wait(0.2f);
    // Each round tries a loop, a source of the scene itself and a short effect, so silence has to
    // hold for all three ways of making a sound.
    for (int i = 0; i < 4; i++) {  // it plays on
        play(chirp, {.loops = true});
        bell->play();
        play(click);
        EXPECT_EQ(loudest(0.4f), 0);
    }
    isLoaded = true;
    TestApp::wait(0.1f);
    game::preload = preload;
    EXPECT_EQ(activeScene(), "Menu");
    EXPECT_EQ(loudest(0.3f), 0);
    // Silence must end with the old scene: a new sound in the menu is heard again.
    play(click);
    EXPECT_GT(loudest(0.1f), 0.05f);
}

TEST_F(SoundManagers, TheGrownUpsSwitchesAreKept) {
    GameData& record = GameManager::instance->gameData;
    EXPECT_TRUE(record.isMusicOn && record.isSoundOn) << "a new child hears everything";
    record.timesPlayed = 1;
    sounds.toggleMusic();
    sounds.toggleSound();
    app.restart();
    heard.clear();
    // Restarting resets the game and makes new managers, so the listener is set again, and the
    // manager is asked for anew below instead of through the fixture's reference.
    mixer.setListener([this](auto& clip) { heard.push_back(clip); });
    play(chirp);
    SoundManager::instance->playMusic(music, true);
    EXPECT_TRUE(heard.empty());
}

TEST_F(SoundManagers, TheSwitchSilencesWhatScenesPlayByThemselves) {
    auto bell = createObject("Bell")->add<AudioSource>();
    bell->clip = chirp;
    bell->isLooping = true;
    bell->play();
    sounds.toggleSound();
    TestApp::wait(0.1f);
    EXPECT_GT(loudest(0.05f), 0.05f) << "the switch itself is heard";
    // By now 0.35 seconds have passed since the switch, more than the 0.2 seconds of its click, so
    // whatever is still heard would be the bell.
    TestApp::wait(0.2f);
    EXPECT_EQ(loudest(0.3f), 0);
    sounds.playMusic(music, true);
    EXPECT_GT(loudest(0.5f), 0.05f) << "music has a switch of its own";
    sounds.toggleMusic();
    sounds.toggleSound();
    // Outlasts the clicks of both switches. With the music off, the sound measured next can only
    // be the looping bell, which has come back by itself.
    TestApp::wait(0.6f);
    EXPECT_GT(loudest(0.3f), 0.05f);
}

TEST_F(SoundManagers, TheRecordedWelcomeIsPlayed) {
    writeWav(app.folder / "MotherNote.wav", std::vector<float>(44100, 0.1f));
    sounds.welcome();
    EXPECT_EQ(heard.size(), 1u);
    // Swallows what is logged about the broken recording that follows; the app's destructor takes
    // this listener away again.
    setLogListener([](auto) {});
    writeFile(app.folder / "MotherNote.wav", "no sound");
    sounds.welcome();
    EXPECT_EQ(heard.size(), 1u);
}
