#include "games/arcade/space_adventure/space_adventure.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"

namespace space_adventure {

struct SpaceAdventure : testing::Test {
    Play game{"SpaceAdventure"};
    SpaceAdventureGame& manager = *game.first<SpaceAdventureGame>();
    Balloon& balloon = *game.first<Balloon>();
    TreatSender& sender = *game.first<TreatSender>();

    void SetUp() override {
        sender.stopRoutines();
        for (auto& item : game.all<FlyingTreat>()) item->destroy();
    }
    const Picture& sweet() { return sender.sweetPictures[0]; }
    const Picture& wanted() { return balloon.wanted->picture; }
    const Picture& unwanted() { return sender.toyPictures[wanted() == sender.toyPictures[0] ? 1 : 0]; }
    /// Sends something right before the balloon's nose, and waits until it is past.
    void meet(const Picture& what, int lane = 0) {
        sender.makeTreat({1.5f, sender.lanes[lane].y}, what);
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
                                       {unwanted(), 0, 0.05f, 1},
                                       {unwanted(), 0, 0, 1}}) {
        meet(one.what, one.lane);
        EXPECT_NEAR(manager.bar->fill, one.bar, 0.0001f);
        EXPECT_EQ(balloon.sweets, one.sweets);
        EXPECT_EQ(balloon.toys.size(), one.bar > 0) << "the basket shows what the bar does";
    }
    EXPECT_EQ(manager.sweetsText->text, "1");
}

TEST_F(SpaceAdventure, WhatTheBalloonTouchesCountsFromBehindToo) {
    meet(wanted());
    sender.makeTreat({1.5f, sender.lanes[1].y}, unwanted());
    game.waitFor([&] { return game.all<FlyingTreat>().back()->position().x < balloon.position().x; });
    game.tap(Vec2{2, -2});
    game.wait(1);
    EXPECT_NEAR(balloon.progress, 0.05f, 0.0001f);
}

TEST_F(SpaceAdventure, EachTapChangesTheLane) {
    game.tap(Vec2{2, -2});
    game.wait(0.6f);
    meet(wanted(), 1);
    EXPECT_NEAR(balloon.progress, 0.1f, 0.0001f);
    game.tap(Vec2{2, -2});
    game.wait(0.1f);
    game.tap(Vec2{2, -2});  // an impatient child changes its mind on the way
    game.tap(Vec2{2, -2});
    game.wait(0.6f);
    EXPECT_NEAR(balloon.position().y, balloon.startPlace.y, 0.1f);
}

TEST(SpaceAdventureFlight, PlaysToItsReward) {
    Play game("SpaceAdventure");
    auto& balloon = *game.first<Balloon>();
    auto& manager = *game.first<SpaceAdventureGame>();
    // Looks at what comes next and flies there if it is wanted, else out of its way.
    auto steer = [&] {
        for (auto& item : game.all<FlyingTreat>()) {
            if (item->object().children().empty() || item->position().x < -4 || item->position().x > 2) continue;
            auto& toys = balloon.treatSender->toyPictures;
            Picture picture = item->object().child(0)->get<Sprite>()->picture;
            bool isUnwanted = std::ranges::find(toys, picture) != toys.end() && picture != balloon.wanted->picture;
            bool isThere = (item->position().y > 0) == balloon.isUp;
            if (isThere == isUnwanted) game.tap(Vec2{3, 0});
            break;
        }
    };
    while (!manager.isComplete) {
        steer();
        game.wait(0.5f);
    }
    game.waitFor([&] { return manager.ground->isShown(); }, 1.1f);
    game.waitFor([&] { return manager.countingBasket->number->text == std::to_string(balloon.sweets); }, 8);
    game.waitFor("MiniGame", 8);
}

TEST(SpaceAdventureFlight, WhoOnlyTapsAndLooksArrivesToo) {
    for (int seed = 1; seed <= 7; seed++) {
        Play game("SpaceAdventure", [&] { seedRandom(seed); });
        auto& manager = *game.first<SpaceAdventureGame>();
        for (int taps = 0; taps < 400 && !manager.isComplete; taps++) {
            game.tap(Vec2{3, 0});
            game.wait(randomFloat(0.5f, 1.5f));
        }
        EXPECT_TRUE(manager.isComplete) << "with the luck " << seed;
    }
}

TEST(SpaceAdventureFlight, AnyChildCanPlayIt) { childPlays("SpaceAdventure", 600); }

}  // namespace space_adventure
