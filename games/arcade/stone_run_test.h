#pragma once
#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"
#include "games/arcade/stone_run.h"

/// A child that taps every second on whatever screen it has, and dreams so many times until the hero is carried away. It ends
/// where the hero jumps on to the far side.
inline void runToTheFarSide(Play& game, int losses) {
    auto& run = *game.first<StoneRun>();
    const int all = run.stoneCount, dreamEvery = 12;
    int hearts = 3;
    auto tap = [&] { game.tap(mainCamera()->position() + Vec2{0.5f, 2.6f}); };
    game.waitFor([&] { return run.canJump; }, 15);
    for (int jumps = 0; jumps < all;) {
        tap();
        game.wait(1);
        ASSERT_TRUE(run.jumpCount == jumps || run.jumpCount == jumps + 1) << "one tap, one stone";
        jumps = run.jumpCount;
        EXPECT_TRUE(mainCamera()->view().holds(run.hero->position()));
        if (losses == 0 || jumps != dreamEvery * (4 - hearts)) continue;
        losses--;
        game.waitFor([&] { return run.heartsLeft == hearts - 1; }, 25);
        hearts--;
        game.waitFor([&] { return run.canJump; }, 10);
        EXPECT_TRUE(run.isStill) << "the stones wait for the next tap";
        EXPECT_TRUE(mainCamera()->view().holds(run.hero->position()));
        game.waitFor([&] { return run.help->isShown(); }, 2);
    }
    for (int taps = 0; run.hero->parent() != run.landing; taps++) {
        ASSERT_LT(taps, 5);
        tap();
        game.wait(0.5f);
    }
    EXPECT_TRUE(run.isStill) << "the far side has come to rest before";
    EXPECT_TRUE(mainCamera()->view().holds(run.landing->position()));
}
