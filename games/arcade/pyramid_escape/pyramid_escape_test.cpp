#include "games/arcade/pyramid_escape/pyramid_escape.h"

#include "core/game_frame/last_touches.h"
#include "games/arcade/stone_run_test.h"

namespace pyramid_escape {

struct PyramidEscape : testing::TestWithParam<int> {};

TEST_P(PyramidEscape, PlaysToItsReward) {
    Play game("PyramidEscape");
    auto& tomb = *game.first<SceneManagerPyramidEscape>();
    game.tap(Vec2{0, 0});  // an impatient child, during the story
    EXPECT_TRUE(tomb.stopMove);
    auto throwHimUp = [&] {
        Ref<Object> drum = tomb.help->next().thing;
        auto stone = drum ? drum->getAbove<DriftingStone>() : nullptr;
        if (tomb.canJump || !stone) return;
        game.press(stone->position());
        game.wait(0.8f);
        game.lift();
        game.waitFor([&] { return tomb.canJump; }, 2);
    };
    runToTheFarSide(game, GetParam(), throwHimUp);
    game.waitFor([&] { return tomb.lastPopUp->isShown(); }, 5);
    game.wait(1.5f);
    auto& wheel = *tomb.scrollSnap;
    auto isRight = [&] { return tomb.contentListImage.at(wheel.panel())->picture == tomb.popUpSpriteList[0]; };
    EXPECT_FALSE(isRight()) << "there is something left to do";
    for (int pushes = 0; !isRight(); pushes++) {
        ASSERT_LT(pushes, 5);
        EXPECT_FALSE(wheel.isLocked);
        Vec2 middle = wheel.position();
        game.drag(middle, middle - Vec2{2.2f, 0});
        game.waitFor([&] { return !wheel.isMoving(); }, 3);
    }
    EXPECT_TRUE(wheel.isLocked);
    touchAll(game, 0.9f);
    game.waitFor("MiniGame", 15);
}
INSTANTIATE_TEST_SUITE_P(Lost, PyramidEscape, testing::Values(0, 1, 2));

TEST(PyramidEscapeAtRandom, AnyChildCanPlayIt) { childPlays("PyramidEscape", 600); }

TEST(PyramidEscape, TheWayGoesOnAfterALargeDrum) {
    Play game("PyramidEscape");
    auto& tomb = *game.first<SceneManagerPyramidEscape>();
    auto isOnLargeDrum = [&] { return tomb.jumpCount == 5 && !tomb.canJump && tomb.help->next().thing; };
    game.waitFor([&] { return tomb.canJump; }, 15);
    while (!isOnLargeDrum()) game.tap(mainCamera()->position());  // in a hurry, so that the next one is far
    game.press(mainCamera()->position());
    game.wait(0.8f);
    game.lift();
    game.waitFor([&] { return tomb.canJump; }, 2);
    game.waitFor([&] { return tomb.help->next().thing != nullptr; }, 5);
}

}  // namespace pyramid_escape
