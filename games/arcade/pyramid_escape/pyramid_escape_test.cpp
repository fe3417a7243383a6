#include "games/arcade/pyramid_escape/pyramid_escape.h"

#include "games/arcade/stone_run_test.h"

namespace pyramid_escape {

struct PyramidEscape : testing::TestWithParam<int> {};

TEST_P(PyramidEscape, PlaysToItsReward) {
    Play game("PyramidEscape");
    auto& tomb = *game.first<PyramidEscapeGame>();
    game.tap(Vec2{0, 0});  // an impatient child, during the story
    EXPECT_TRUE(tomb.isStill);
    runToTheFarSide(game, GetParam());
    game.waitFor([&] { return tomb.lock->isShown(); }, 5);
    game.wait(1.5f);
    auto& wheel = *tomb.wheel;
    auto isRight = [&] { return tomb.isRight(wheel.panel()); };
    EXPECT_FALSE(isRight()) << "there is something left to do";
    for (int pushes = 0; !isRight(); pushes++) {
        ASSERT_LT(pushes, 5);
        EXPECT_FALSE(wheel.isLocked);
        Vec2 middle = wheel.position();
        pushes == 0 ? game.drag(middle, middle - Vec2{2.2f, 0}) : game.tap(middle + Vec2{2, 0});
        game.waitFor([&] { return !wheel.isMoving(); }, 3);
    }
    EXPECT_TRUE(wheel.isLocked);
    game.waitFor("MiniGame", 15);
}
INSTANTIATE_TEST_SUITE_P(Lost, PyramidEscape, testing::Values(0, 1, 2));

TEST(PyramidEscapeAtRandom, AnyChildCanPlayIt) { childPlays("PyramidEscape", 600); }

}  // namespace pyramid_escape
