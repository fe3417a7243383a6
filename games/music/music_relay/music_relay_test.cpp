#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/play.h"
#include "games/music/music_relay/music_relay_manager.h"

namespace music_relay {

struct MusicRelay : testing::Test {
    Play game{"MusicRelay"};
    MusicRelayManager& scene = *MusicRelayManager::instance;

    ~MusicRelay() override { mixer.setListener({}); }
    void swipe(float by) {
        game.press(Vec2{0, 0});
        game.moveTo(Vec2{0, by});
        game.lift();
    }
    /// The finger stays down and goes to the height of whatever note comes next.
    void followLine(int leg) {
        auto runner = scene.runners[leg];
        game.press(runner->position() + Vec2{3, 0});
        while (scene.areLanesOpen) {
            Ref<Collectable> next;
            for (auto& one : game.all<Collectable>())
                if (one->get<Collider>()->isOn() && one->position().x > runner->position().x &&
                    (!next || one->position().x < next->position().x))
                    next = one;
            if (next) game.moveTo(Vec2{runner->position().x + 3, next->position().y});
            game.wait(0.1f);
        }
        game.lift();
    }
    void waitForLeg(size_t leg) {
        game.waitFor([&] { return scene.instruments.size() == leg && scene.areLanesOpen; });
    }
};

TEST_F(MusicRelay, TheSongSoundsAsTheLaneDoes) {
    std::vector<std::string> notes;
    std::vector<int> times;
    waitForLeg(1);
    mixer.setListener([&](auto& clip) {
        if (clip.name() == "star" || clip.name() == "hand" || clip.name().starts_with("lane-change")) return;
        notes.push_back(clip.name());
        times.push_back(frameCount());
    });
    int length = scene.laneAudio->knowSongLength(0);
    for (int lane : {0, 1, 0}) {
        swipe(lane == 0 ? 1.5f : -1.5f);
        game.wait(1.2f);
        EXPECT_EQ(scene.currentLane(), lane);
        EXPECT_EQ(notes.back().starts_with("bird-sings"), lane == 0) << notes.back();
    }
    game.waitFor([&] { return !scene.areLanesOpen; });
    ASSERT_EQ(static_cast<int>(notes.size()), length);
    for (size_t i = 1; i < times.size(); i++) EXPECT_EQ(times[i] - times[i - 1], 30) << "note " << i;

    size_t pickedUp = scene.tail.size();
    EXPECT_GT(pickedUp, 0u);
    for (auto& thing : scene.tail) EXPECT_LT(thing->position().x, scene.runners[0]->position().x) << "it flies behind";
    notes.clear();
    game.waitFor([&] { return scene.tail.empty(); }, 6);
    game.wait(1.5f);
    auto sounding = std::ranges::count_if(notes, [](auto& name) { return std::isdigit(name.back()); });
    EXPECT_EQ(sounding, static_cast<int>(pickedUp)) << "each sounds in the instrument";
}

TEST_F(MusicRelay, AFingerThatFollowsTheLineCatchesTheWholeSong) {
    waitForLeg(1);
    size_t all = game.all<Collectable>().size();
    followLine(0);
    EXPECT_EQ(all, scene.laneAudio->songList[0].noteNumber.size());
    for (auto& one : game.all<Collectable>()) EXPECT_FALSE(one->get<Collider>()->isOn());
    EXPECT_EQ(scene.audience.size(), 4u);
    for (auto& fan : scene.audience) EXPECT_EQ(fan->get<Animator>()->state(), "dance");
}

TEST_F(MusicRelay, PlaysToAConcertOfThreeRunnersHoweverHastyTheChildIs) {
    for (int leg = 0; leg < 3; leg++) {
        waitForLeg(leg + 1);
        followLine(leg);
        for (int i = 0; i < 5; i++) swipe(i % 2 ? 1.5f : -1.5f);
        auto runner = scene.runners[leg];
        game.waitFor([&] { return runner->object().child(0)->get<Animator>()->state() == "Happy"; });
        EXPECT_LT(distance(runner->position() - Vec2{0, 1}, scene.instruments[leg]->child("Top")->position()), 0.05f)
            << "leg " << leg;
        EXPECT_LT(std::abs(runner->position().x), 6);
    }
    game.waitFor([&] { return !scene.runners.back()->get<Collider>()->isOn() && !game.all<Collectable>().empty(); });
    for (int note = 0; note < 8; note++) {
        game.wait(0.5f);
        game.tap(scene.runners[note % 3]->position());
    }
    game.waitFor([&] { return scene.circleMaskForGameEndTransition->isShown(); }, 3);
    for (int i = 0; i < 3; i++) {
        Vec2 top = scene.instruments[i]->child("Top")->position();
        EXPECT_LT(distance(scene.runners[i]->position() - Vec2{0, 1}, top), 0.05f) << i;
        EXPECT_NEAR(scene.instruments[i]->position().y, scene.dara->position().y, 0.05f) << "all on the same ground";
        EXPECT_TRUE(mainCamera()->view().holds(top)) << i;
    }
    game.waitFor("MiniGame");
}

TEST(MusicRelayScene, AnyChildCanPlayIt) { childPlays("MusicRelay", 600); }

}  // namespace music_relay
