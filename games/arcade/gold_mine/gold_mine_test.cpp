#include "games/arcade/gold_mine/gold_mine.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"

namespace gold_mine {

void waitForHook(Play& play, GoldMineGame& game) {
    play.waitFor([&] { return !game.isHookMoving; }, 20);
}

TEST(GoldMine, PlaysToItsReward) {
    Play play("GoldMine");
    auto& game = *play.first<GoldMineGame>();
    play.tap(Vec2{3, -3});
    waitForHook(play, game);
    EXPECT_EQ(play.all<MineFind>().size(), 14);

    play.tap(game.lanterns[0]);  // does not shoot
    EXPECT_FALSE(game.isHookMoving);
    EXPECT_EQ(game.lanternTapCount, 1);
    play.wait(0.5f);
    play.tap(game.lanterns[0]);
    EXPECT_EQ(game.lanternTapCount, 0);

    while (!game.firstPartComplete) {
        if (float left = game.fillBar->fill; left > 0 && left < 0.1f && !game.lanterns[0]->isOut) play.tap(game.lanterns[0]);
        play.tap(mainCamera()->position() + Vec2{2, -3});
        play.wait(0.5f);
    }
    EXPECT_EQ(game.lanternTapCount, 0);
    EXPECT_FALSE(game.lanterns[0]->isOut) << "the second part begins with all lights";
    int before = game.total();
    play.waitFor(
        [&] {
            if (!game.isHookMoving) play.tap(mainCamera()->position() + Vec2{2, -3});
            return game.popUp->isShown();
        },
        120);
    EXPECT_GE(game.total(), before) << "what the first part has brought is safe";
    play.waitFor("MiniGame", 12);
}

TEST(GoldMine, ARatTakesTheTwoOldestFinds) {
    Play play("GoldMine");
    auto& game = *play.first<GoldMineGame>();
    waitForHook(play, game);
    for (int i = 0; i < 3; i++) {
        auto find = copyAt(game.findTemplate, game.firstCartPlaces[i]->position(), game.cartMain)->get<MineFind>();
        game.counts[0]++;
        game.cartObj.push_back(find);
    }
    auto newest = game.cartObj.back();
    auto rat = copyAt(game.ratTemplate, {0, -2}, game.secondBackground)->get<MineFind>();
    rat->spot = {0, -2};
    game.isHookMoving = true;
    game.objectCollision(rat);
    play.waitFor([&] { return !rat; }, 15);
    ASSERT_EQ(game.cartObj.size(), 1);
    EXPECT_EQ(game.cartObj[0], newest);
    EXPECT_EQ(game.counts[0], 1);
    EXPECT_FALSE(game.isHookMoving);
}

TEST(GoldMine, AShotBringsWhatTheSwingingHookTouches) {
    Play play("GoldMine");
    auto& game = *play.first<GoldMineGame>();
    waitForHook(play, game);
    for (auto& find : play.all<MineFind>()) find->object().destroy();
    auto near = copyAt(game.findTemplate, game.rope->hook()->position(), game.secondBackground);
    play.wait(0.1f);
    EXPECT_FALSE(game.collided) << "it only swings past";
    play.tap(Vec2{2, -3});
    play.wait(0.2f);
    EXPECT_EQ(near->parent(), game.rope->hook());
}

TEST(GoldMine, WhoShootsAtRandomBringsHomeFourFinds) {
    int good = 0;
    for (int seed = 1; seed <= 10; seed++) {
        Play play("GoldMine");
        seedRandom(seed);
        auto& game = *play.first<GoldMineGame>();
        while (!game.popUp->isShown()) {
            waitForHook(play, game);
            play.wait(randomFloat(0.2f, 2));
            play.tap(mainCamera()->position() + Vec2{1, -3});
            play.waitFor([&] { return !game.isHookMoving || game.popUp->isShown(); }, 40);
        }
        good += game.total() >= 4;
    }
    EXPECT_GT(good, 5);
}

TEST(GoldMine, AnyChildCanPlayIt) { childPlays("GoldMine", 400); }

}  // namespace gold_mine
