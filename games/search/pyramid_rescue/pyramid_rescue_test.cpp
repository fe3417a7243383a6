#include "games/search/pyramid_rescue/pyramid_rescue.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace pyramid_rescue {

TEST(PyramidRescue, PlaysToItsReward) {
    Play game("PyramidRescue");
    auto& tomb = *game.first<PyramidRescueGame>();
    game.waitFor([&] { return tomb.tower->isShown(); });
    for (auto& cell : tomb.cells) EXPECT_EQ(cell->children().size(), 1) << "nobody pops up in a cell that is seen";
    int floors = 0;
    while (tomb.freedCount < 2) {
        ASSERT_LT(floors++, 5) << "the fifth door frees a friend";
        game.waitFor([&] { return tomb.areReelsFree; }, 15);
        game.tap(tomb.lever);  // too early
        EXPECT_FALSE(tomb.isRight(0) && tomb.isRight(1) && tomb.isRight(2)) << "a floor begins with a wrong row";
        for (int reel = 0; reel < 3; reel++)
            for (int pushes = 0; !tomb.isRight(reel); pushes++) {
                ASSERT_LT(pushes, 6);
                auto& view = *tomb.reels[reel];
                Vec2 middle = view.position();
                if (pushes % 2)
                    game.tap(middle);
                else
                    game.drag(middle - Vec2{0, 0.8f}, middle + Vec2{0, 0.8f});
                game.waitFor([&] { return !view.isMoving(); }, 3);
                game.wait(0.1f);
            }
        EXPECT_FALSE(tomb.areReelsFree);
        EXPECT_TRUE(tomb.reels[0]->isLocked);
        game.waitFor([&] { return tomb.freedCount == 2 || tomb.lever->isReady; }, 10);
        EXPECT_EQ(tomb.openedDoors, floors);
        if (tomb.freedCount < 2) game.tap(tomb.lever);
    }
    for (auto& icon : tomb.icons) EXPECT_TRUE(icon->object().child(0)->isShown());
    game.waitFor("MiniGame", 15);
}

TEST(PyramidRescue, AReelThatGlidesPastOpensNothing) {
    Play game("PyramidRescue");
    auto& tomb = *game.first<PyramidRescueGame>();
    game.waitFor([&] { return tomb.areReelsFree; }, 15);
    auto& last = *tomb.reels[2];
    for (int reel = 0; reel < 2; reel++)
        while (!tomb.isRight(reel)) {
            tomb.reels[reel]->goOn(1, 0.1f);
            game.wait(0.3f);
        }
    while (!tomb.isRight(2)) {
        last.goOn(1, 0.1f);
        game.wait(0.05f);
        last.goOn(1, 0.2f);  // goes on before it has come to rest
        game.wait(0.5f);
        EXPECT_EQ(tomb.areReelsFree, !tomb.isRight(2));
    }
}

TEST(PyramidRescue, ARightReelThatIsHeldCountsWhenItIsLetGo) {
    Play game("PyramidRescue");
    auto& tomb = *game.first<PyramidRescueGame>();
    game.waitFor([&] { return tomb.areReelsFree; }, 15);
    Vec2 held = tomb.reels[0]->position();
    for (int reel = 0; reel < 3; reel++) {
        if (reel == 2) {
            game.press(held);
            game.moveTo(held + Vec2{0, 0.55f});  // more than a tap slides
        }
        while (!tomb.isRight(reel)) {
            tomb.reels[reel]->goOn(1, 0.1f);
            game.wait(0.3f);
        }
    }
    EXPECT_TRUE(tomb.areReelsFree) << "the finger may still turn it away";
    game.lift();
    game.waitFor([&] { return !tomb.areReelsFree; }, 2);
}

TEST(PyramidRescue, AFingerThatRestsOnAReelKeepsNobodyWaiting) {
    Play game("PyramidRescue");
    auto& tomb = *game.first<PyramidRescueGame>();
    game.waitFor([&] { return tomb.reels[0]->isMoving(); }, 15);
    game.wait(0.3f);
    game.press(tomb.reels[0]->position());
    game.waitFor([&] { return tomb.areReelsFree; }, 5);
}

TEST(PyramidRescueAtRandom, AnyChildCanPlayIt) { childPlays("PyramidRescue", 400); }

}  // namespace pyramid_rescue
