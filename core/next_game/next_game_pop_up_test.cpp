#include "core/next_game/next_game_pop_up.h"

#include <gtest/gtest.h>

#include "engine/play.h"

TEST(NextGamePopUp, ShowsThisGameAndTheOneThatWasAskedForLast) {
    Play play("ShapeClock");
    auto popUp = createObject("PopUp")->add<NextGamePopUp>();
    popUp->subMenuName = "Submenu/Shapes/";
    popUp->currentGameHolder = createObject("Now", popUp);
    popUp->nextGameHolder = createObject("Next", popUp);
    play.wait(0.1f);
    popUp->loadNextGame("ShapeClock");
    popUp->loadNextGame("Aquarium");
    play.wait(0.1f);
    EXPECT_EQ(popUp->currentGameHolder->child(0)->name, "ShapeClock");
    ASSERT_EQ(popUp->nextGameHolder->children().size(), 1);
    EXPECT_EQ(popUp->nextGameHolder->child(0)->name, "Aquarium");
    popUp->nextGameClick();
    play.waitFor("Aquarium");
}
