#include "core/next_game/next_game_pop_up.h"

#include <gtest/gtest.h>

#include "engine/play.h"

TEST(NextGamePopUp, ShowsThisGameAndTheOneThatWasAskedForLast) {
    Play play("ShapeClock");
    auto popUp = createObject("PopUp")->add<NextGamePopUp>();
    popUp->subMenuName = "Submenu/Shapes/";
    popUp->currGameHolder = createObject("Now", popUp);
    popUp->nextGameHolder = createObject("Next", popUp);
    play.wait(0.1f);
    popUp->LoadNextGame("ShapeClock");
    popUp->LoadNextGame("Aquarium");
    play.wait(0.1f);
    EXPECT_EQ(popUp->currGameHolder->child(0)->name, "ShapeClock");
    ASSERT_EQ(popUp->nextGameHolder->children().size(), 1);
    EXPECT_EQ(popUp->nextGameHolder->child(0)->name, "Aquarium");
    popUp->NextGameClick();
    play.waitFor("Aquarium");
}
