#pragma once
#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"
#include "games/arcade/stone_run.h"

/// Stays on a stone that throws the hero on.
inline void pressSpring(Play& game, float seconds) {
    auto& run = *game.first<StoneRun>();
    if (!run.spring) return;
    game.press(run.spring->position());
    game.wait(seconds);
    game.lift();
    game.waitFor([&] { return run.canJump; }, 3);
}

/// A child that taps the next stone every second on whatever screen it has, and dreams so many times until the hero is carried
/// away. It ends where the hero jumps on to the far side. What else a game asks for, it does in `onTheWay`.
inline void runToTheFarSide(Play& game, int losses, const std::function<void()>& onTheWay = {}, float pause = 1) {
    auto& run = *game.first<StoneRun>();
    const int all = run.numberOfObstacle, dreamEvery = 13;
    int hearts = 2;
    auto tap = [&] {
        Vec2 next = run.jumpCount < all ? run.obstacleList[run.jumpCount]->position() : run.lastJumpPos->position();
        if (run.jumpCount < all && run.otherWay[run.jumpCount]) next = run.otherWay[run.jumpCount]->position();
        game.tap(Vec2{std::min(next.x, mainCamera()->view().max.x - 0.5f), next.y});
    };
    game.waitFor([&] { return run.canJump; }, 15);
    for (int jumps = 0; jumps < all;) {
        if (onTheWay) onTheWay();
        jumps = run.jumpCount;
        tap();
        game.wait(pause);
        ASSERT_TRUE(run.jumpCount == jumps || run.jumpCount == jumps + 1) << "one tap, one stone";
        jumps = run.jumpCount;
        EXPECT_TRUE(mainCamera()->view().holds(run.hero->position()));
        if (losses == 0 || jumps < dreamEvery * (3 - hearts)) continue;
        losses--;
        game.waitFor([&] { return run.heartCount == hearts - 1; }, 15);
        hearts--;
        game.waitFor([&] { return run.canJump; }, 10);
        EXPECT_TRUE(run.stopMove) << "the stones wait for the next tap";
        EXPECT_TRUE(mainCamera()->view().holds(run.hero->position()));
    }
    game.waitFor([&] { return run.stopMove && mainCamera()->view().holds(run.lastJumpPos->position()); }, 20);
    tap();
}
