#include "games/search/pyramid_rescue/pyramid_rescue.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/play.h"

namespace pyramid_rescue {

/// What the child sees on a stone.
Picture seenOn(const TurningStone& stone) {
    auto& front = stone.sides[0]->object();
    EXPECT_EQ(front.localScale().x, 1);
    return front.child(0)->get<Sprite>()->picture;
}

TEST(PyramidRescue, PlaysToItsReward) {
    Play game("PyramidRescue");
    auto& tomb = *game.first<PyramidRescueController>();
    game.wait(2);
    int floors = 0;
    while (tomb.rescueCount < 2) {
        ASSERT_LT(floors++, 5) << "the fifth door frees a friend";
        game.waitFor([&] { return tomb.gameStart; }, 15);
        EXPECT_FALSE(tomb.isRight(0) && tomb.isRight(1) && tomb.isRight(2)) << "a floor begins with a wrong row";
        for (int stone = 0; stone < 3; stone++)
            for (int turns = 0; !tomb.isRight(stone); turns++) {
                ASSERT_LT(turns, 4);
                auto& block = *tomb.stones[stone];
                if (turns % 2)
                    game.tap(tomb.stones[stone]);
                else
                    game.drag(block.position() + Vec2{0.8f, 0}, block.position() - Vec2{0.8f, 0});
                game.waitFor([&] { return !block.isTurning(); }, 3);
                game.wait(0.1f);
            }
        for (int stone = 0; stone < 3; stone++)
            EXPECT_EQ(seenOn(*tomb.stones[stone]), tomb.characterShapes[stone]->picture) << "floor " << floors;
        EXPECT_FALSE(tomb.gameStart);
        EXPECT_TRUE(tomb.stones[0]->isLocked);
        game.waitFor([&] { return tomb.freed->object().isShown(); }, 10);
        game.wait(0.3f);
        game.drag(tomb.freed, tomb.freed->position() + Vec2{1.5f, 0});
        game.wait(0.5f);
        EXPECT_TRUE(tomb.freed->object().isShown()) << "that was not the lift";
        game.drag(tomb.freed, tomb.lift);
        game.waitFor([&] { return tomb.rescueCount == 2 || tomb.lever->clickable; }, 10);
        EXPECT_EQ(tomb.playCount, floors);
        if (tomb.rescueCount < 2) game.tap(tomb.lever);
    }
    for (auto& icon : tomb.friends) EXPECT_TRUE(icon->object().child(0)->isShown());
    game.waitFor([&] { return tomb.canFreeAll; }, 5);
    EXPECT_FALSE(tomb.lever->object().isShown()) << "nobody stays behind bars";
    for (auto& cell : tomb.cells) {
        game.tap(cell->position());  // where the monster looks out
        game.wait(0.5f);
    }
    game.wait(0.3f);
    game.tap(tomb.lever);
    touchAll(game);
    game.waitFor("MiniGame", 15);
}

TEST(PyramidRescue, AStoneThatIsPushedBackWhileItTurnsStaysInStep) {
    Play game("PyramidRescue");
    auto& tomb = *game.first<PyramidRescueController>();
    game.waitFor([&] { return tomb.gameStart; });
    auto& stone = *tomb.stones[0];
    stone.carve(stone.sides[0]->picture, tomb.shapePictures);
    for (int way : {1, -1, 1}) {
        stone.turn(way);
        game.wait(0.08f);
    }
    EXPECT_TRUE(stone.isTurning());
    game.wait(1);
    EXPECT_FALSE(stone.isTurning());
    EXPECT_EQ(stone.shown(), tomb.shapePictures[1]);
    EXPECT_EQ(seenOn(stone), stone.shown());
}

TEST(PyramidRescue, AStoneThatTurnsOnOpensNothing) {
    Play game("PyramidRescue");
    auto& tomb = *game.first<PyramidRescueController>();
    game.waitFor([&] { return tomb.gameStart; }, 15);
    for (int stone = 0; stone < 2; stone++)
        while (!tomb.isRight(stone)) {
            game.tap(tomb.stones[stone]);
            game.wait(0.4f);
        }
    auto& last = *tomb.stones[2];
    while (!tomb.isRight(2)) {
        last.turn(2);  // past one side without a rest
        game.wait(0.7f);
        if (!tomb.isRight(2)) last.turn(-1);
        game.wait(0.4f);
        EXPECT_EQ(tomb.gameStart, !tomb.isRight(2));
    }
}

TEST(PyramidRescueAtRandom, AnyChildCanPlayIt) { childPlays("PyramidRescue", 400); }

}  // namespace pyramid_rescue
