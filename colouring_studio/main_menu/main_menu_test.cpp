/*
 * Plays the menu with simulated fingers: a touch that gets lost must not turn the wheel, but a tap
 * must.
 */
#include "colouring_studio/main_menu/main_menu.h"

#include <gtest/gtest.h>

#include "engine/play.h"

TEST(MainMenu, AHandThatLiesOnTheWheelLeavesItAsItIs) {
    Play game("ColouringStudio");
    game.waitFor("MainMenu");
    game.wait(4);
    auto wheel = game.first<colouring_studio::WheelButton>();
    game.press(wheel);
    game.wait(2);
    // The press ends as lost, so released() returns before it turns.
    input::allLost();
    game.wait(1);
    EXPECT_EQ(wheel->page, 0);
    game.tap(wheel);
    EXPECT_NE(wheel->page, 0);
}

TEST(MainMenu, AnyChildFindsItsWay) { childPlays("ColouringStudio", 150); }
