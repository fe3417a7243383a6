#include "games/arcade/space_adventure/space_adventure.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/play.h"

namespace space_adventure {

struct SpaceAdventure : testing::Test {
    Play game{"SpaceAdventure"};
    SceneManagerSpaceAdventure& manager = *game.first<SceneManagerSpaceAdventure>();
    SpaceAdventurePlayer& balloon = *game.first<SpaceAdventurePlayer>();
    TreatSender& sender = *game.first<TreatSender>();

    void SetUp() override {
        game.wait(2);  // the first wish is told
        sender.stopRoutines();
        for (auto& item : game.all<FlyingTreat>()) item->destroy();
    }
    const Picture& sweet() { return sender.sweetPictures[0]; }
    const Picture& wanted() { return balloon.wantedToy; }
    const Picture& unwanted() { return sender.toyPictures[wanted() == sender.toyPictures[0] ? 1 : 0]; }
    /// Sends something right before the balloon's nose, and waits until it is past.
    void meet(const Picture& what, int lane = 0) {
        sender.instantiateToy({4.5f, sender.instantiatePosition[lane].y}, what);
        game.wait(1.2f);
    }
};

TEST_F(SpaceAdventure, EachCatchCounts) {
    struct Case {
        const Picture& what;
        int lane;
        float bar;
        int sweets;
    };
    for (auto& one : std::vector<Case>{{unwanted(), 0, 0, 0},
                                       {wanted(), 0, 0.1f, 0},
                                       {wanted(), 1, 0.1f, 0},  // it passes on the other lane
                                       {sweet(), 0, 0.1f, 1},
                                       {unwanted(), 0, 0.05f, 1}}) {
        meet(one.what, one.lane);
        EXPECT_NEAR(manager.progressBarFillImage->fill, one.bar, 0.0001f);
        EXPECT_EQ(balloon.candyCounter, one.sweets);
    }
    EXPECT_EQ(manager.candyCounterText->text, "1");
}

TEST_F(SpaceAdventure, EachTapChangesTheLane) {
    game.tap(Vec2{2, -2});
    game.wait(0.6f);
    meet(wanted(), 1);
    EXPECT_NEAR(balloon.fillAmount, 0.1f, 0.0001f);
    game.tap(Vec2{2, -2});
    game.wait(0.1f);
    game.tap(Vec2{2, -2});  // an impatient child changes its mind on the way
    game.tap(Vec2{2, -2});
    game.wait(0.6f);
    EXPECT_NEAR(balloon.position().y, balloon.defaultPos.y, 0.1f);
}

TEST_F(SpaceAdventure, AFingerLeadsTheBalloon) {
    game.press(Vec2{2, 2.5f});
    game.moveTo(Vec2{2, -3});
    game.wait(0.6f);
    EXPECT_NEAR(balloon.position().y, balloon.defaultPos.y - 3, 0.2f);
    game.moveTo(Vec2{2, 2.5f});
    game.wait(0.6f);
    game.lift();
    game.wait(0.6f);
    EXPECT_NEAR(balloon.position().y, balloon.defaultPos.y, 0.4f);
    meet(wanted());
    EXPECT_NEAR(balloon.fillAmount, 0.1f, 0.0001f) << "it stays in the lane where it was led";
}

TEST_F(SpaceAdventure, WhoeverHasItsToyComesAlong) {
    Picture first = wanted();
    meet(first);
    meet(first);
    game.waitFor([&] { return bool(balloon.steered->nextMove().thing); });
    steerToAll(game);
    game.waitFor([&] { return !balloon.isMeeting; });
    ASSERT_EQ(balloon.train.size(), 1u);
    game.wait(1);
    EXPECT_LT(balloon.train[0]->position().x, balloon.position().x);
    EXPECT_NE(wanted(), first);
    EXPECT_TRUE(manager.dreamers[1]->object().isShown());
}

TEST_F(SpaceAdventure, AFriendFetchesWhatIsWanted) {
    auto& first = manager.dreamers[0];
    first->dream->picture = wanted();
    game.wait(1);  // it has flown ahead
    balloon.train.push_back(first);
    first->object().show();
    game.wait(1);
    game.tap(first);
    game.wait(1.5f);
    EXPECT_EQ(balloon.fillAmount, 0) << "there is nothing to fetch, and the balloon stays where it is";
    EXPECT_TRUE(balloon.moveDownBalloon);
    sender.instantiateToy({8, sender.instantiatePosition[1].y}, wanted());
    game.wait(0.2f);
    game.tap(first);
    game.wait(1.2f);
    EXPECT_NEAR(balloon.fillAmount, 0.1f, 0.0001f);
}

TEST_F(SpaceAdventure, AFriendCatchesWhatTheBalloonHasMissed) {
    auto& first = manager.dreamers[0];
    game.wait(1);  // it has flown ahead
    balloon.train.push_back(first);
    first->object().show();
    game.wait(1);
    meet(sweet(), 1);
    EXPECT_EQ(balloon.candyCounter, 0) << "all are on the upper lane";
    sender.instantiateToy({4.5f, sender.instantiatePosition[1].y}, sweet());
    game.waitFor([&] { return game.all<FlyingTreat>().back()->position().x < balloon.position().x - 0.5f; });
    game.tap(Vec2{2, -2});  // too late for the balloon
    game.wait(1);
    EXPECT_EQ(balloon.candyCounter, 1);
}

TEST(SpaceAdventureFlight, PlaysToItsReward) {
    Play game("SpaceAdventure");
    auto& balloon = *game.first<SpaceAdventurePlayer>();
    auto& manager = *game.first<SceneManagerSpaceAdventure>();
    // Looks at what comes next and leads the balloon there if it is wanted, else out of its way.
    auto steer = [&] {
        Ref<FlyingTreat> next;
        for (auto& item : game.all<FlyingTreat>()) {
            float ahead = item->position().x - balloon.position().x;
            if (item->object().children().empty() || ahead < -0.5f || ahead > 6) continue;
            if (!next || item->position().x < next->position().x) next = item;
        }
        if (!next) return;
        bool isWanted = balloon.likes(next->object().child(0)->get<Sprite>()->picture);
        bool isUp = (next->lane > 0) == isWanted;
        if (isUp == balloon.moveDownBalloon) return;
        game.press(Vec2{balloon.position().x + 2, isUp ? -1.5f : 1.5f});
        game.moveTo(Vec2{balloon.position().x + 2, isUp ? 2.f : -2.f});
        game.wait(0.2f);
        game.lift();
    };
    while (!manager.isGameComplete) {
        if (balloon.steered->nextMove().thing)
            steerToAll(game);
        else if (!balloon.isMeeting && !balloon.train.empty() && balloon.toys.empty() && balloon.fetchable())
            game.tap(balloon.train[0]);
        else if (!balloon.isMeeting)
            steer();
        game.wait(0.3f);
    }
    game.waitFor([&] { return manager.candyCount->number->text == std::to_string(balloon.candyCounter); }, 8);
    touchAll(game);
    game.waitFor("MiniGame", 15);
}

TEST(SpaceAdventureFlight, AnyChildCanPlayIt) { childPlays("SpaceAdventure", 600); }

}  // namespace space_adventure
