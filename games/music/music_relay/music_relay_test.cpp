/*
 * Plays the relay by taps and swipes, and judges it by the state of the scene and by the names of
 * the clips that the mixer reports. One test follows the song of the first leg through the lanes
 * and measures the time from note to note. Another swipes to and fro around the last note of each
 * leg and checks that every runner still lands on its instrument. Both wait for a state of the
 * scene before they act, as the opening and the jumps take their own time.
 */
#include "games/music/music_relay/music_relay.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"

namespace music_relay {

struct MusicRelay : testing::Test {
    // Stands before scene, because members are initialised in this order and scene binds to the
    // instance that exists once Play is constructed.
    Play game{"MusicRelay"};
    MusicRelayGame& scene = *MusicRelayGame::instance;

    // The listeners refer to locals of a test body. This runs after the body has ended but before
    // game is destroyed, so no late clip reaches them.
    ~MusicRelay() override { mixer.setListener({}); }
    void swipe(float by) {
        game.press(Vec2{0, 0});
        game.moveTo(Vec2{0, by});
        game.lift();
    }
    void waitForLeg(size_t leg) {
        game.waitFor([&] { return scene.instruments.size() == leg && scene.areLanesOpen; });
    }
};

TEST_F(MusicRelay, PlaysItsSongInTheSoundsOfTheLane) {
    std::vector<std::string> notes;
    std::vector<int> times;
    mixer.setListener([&](auto& clip) { notes.push_back(clip.name()); });
    game.wait(1.2f);
    game.tap(findObject("Turtle"));
    EXPECT_TRUE(notes.back().starts_with("wood-bar")) << "who lives in a lane sings when it is tapped";
    mixer.setListener({});
    int begin = frameCount();
    waitForLeg(1);
    EXPECT_NEAR(frameCount() - begin, 12.3f * 60, 30) << "Dara comes and plays before they run";
    EXPECT_NEAR(scene.runners[0]->position().y - 1, scene.dara->position().y, 0.01f) << "on the meadow, where Dara stands";
    notes.clear();
    mixer.setListener([&](auto& clip) {
        // These two clips are no notes of the song. Left in, they would spoil both the count
        // against length and the even steps in times.
        if (clip.name() == "star" || clip.name() == "hand") return;
        notes.push_back(clip.name());
        times.push_back(frameCount());
    });
    auto length = scene.songPlayer->songs[0].notes.size();
    const char* sounds[] = {"wood-bar", "drop-bar", "harp", "owl-hoots"};
    for (int lane = 2; lane < 6; lane++) {
        swipe(-1.5f);
        game.wait(1.2f);
        EXPECT_EQ(scene.currentLane(), lane);
        EXPECT_TRUE(notes.back().starts_with(sounds[lane - 2])) << notes.back();
        EXPECT_NEAR(scene.runners[0]->position().y, lane == 5 ? -3.4f : -0.8f, 0.01f);
    }
    // One swipe more at the lower end must change nothing, so the way back up begins at lane 4.
    swipe(-1.5f);
    EXPECT_EQ(scene.currentLane(), 5) << "there is nothing below the caves";
    for (int lane = 4; lane >= 0; lane--) {
        swipe(1.5f);
        game.wait(0.7f);
        EXPECT_EQ(scene.currentLane(), lane);
    }
    game.waitFor([&] { return !scene.areLanesOpen; });
    ASSERT_EQ(notes.size(), length);
    for (size_t i = 1; i < times.size(); i++) EXPECT_EQ(times[i] - times[i - 1], 30) << "note " << i;
}

TEST_F(MusicRelay, EndsWithThreeRunnersOnTheirInstrumentsHoweverHastyTheChildIs) {
    for (int leg = 0; leg < 3; leg++) {
        game.waitFor([&] { return static_cast<int>(scene.instruments.size()) > leg; });
        auto length = static_cast<float>(scene.songPlayer->songs[leg].notes.size());
        // The last note of n sounds n - 1 beats of half a second after the first. The legs add 0,
        // 0.2 and 0.4 seconds, so the swipes fall at a different moment each time.
        game.wait((length - 1) * 0.5f + leg * 0.2f);  // around the last note
        for (int i = 0; i < 5; i++) swipe(i % 2 ? 1.5f : -1.5f);
        auto runner = scene.runners[leg];
        game.waitFor([&] { return runner->object().child(0)->get<Animator>()->state() == "cheering"; });
        EXPECT_LT(distance(runner->position() - Vec2{0, 1}, scene.instruments[leg]->child("Top")->position()), 0.05f)
            << "leg " << leg;
        EXPECT_LT(std::abs(runner->position().x), 6);
    }
    game.waitFor([&] { return scene.endCircle->isShown(); }, 20);
    for (int i = 0; i < 3; i++) {
        Vec2 top = scene.instruments[i]->child("Top")->position();
        EXPECT_LT(distance(scene.runners[i]->position() - Vec2{0, 1}, top), 0.3f) << i;  // they play
        EXPECT_NEAR(scene.instruments[i]->position().y, scene.dara->position().y, 0.05f) << "all on the same meadow";
        EXPECT_TRUE(mainCamera()->view().holds(top)) << i;
    }
    game.waitFor("MiniGame");
}

TEST(MusicRelayScene, AnyChildCanPlayIt) { childPlays("MusicRelay", 600); }

}  // namespace music_relay
