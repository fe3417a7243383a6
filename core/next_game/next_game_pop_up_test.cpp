#include "core/next_game/next_game_pop_up.h"

#include <gtest/gtest.h>

#include "engine/play.h"

TEST(NextGamePopUp, ShowsThisGameAndTheOneThatWasAskedForLast) {
    Play play("ShapeClock");
    auto popUp = createObject("PopUp")->add<NextGamePopUp>();
    popUp->menu = "Submenu/Shapes/";
    popUp->currentGamePlace = createObject("Now", popUp);
    popUp->nextGamePlace = createObject("Next", popUp);
    play.wait(0.1f);
    popUp->offer("ShapeClock");
    popUp->offer("Aquarium");
    play.wait(0.1f);
    EXPECT_EQ(popUp->currentGamePlace->child(0)->name, "ShapeClock");
    ASSERT_EQ(popUp->nextGamePlace->children().size(), 1);
    EXPECT_EQ(popUp->nextGamePlace->child(0)->name, "Aquarium");
    popUp->openNextGame();
    play.waitFor("Aquarium");
}
