#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/people/maker_visit.h"
#include "core/world/figure_list.h"
#include "core/world/world_camera.h"
#include "engine/play.h"

/// What stands on its door in the menu is what the child sees first.
TEST(Farm, OpensWhereTheCowStandsInFrontOfTheWindmill) {
    Play game("Farm");
    Rect view = mainCamera()->view();
    EXPECT_FLOAT_EQ(view.size().y, 8);
    for (auto name : {"Cow", "Windmill"}) EXPECT_TRUE(view.holds(findObject(name)->position())) << name;
    EXPECT_EQ(GameManager::instance->selectedSubmenuName, "0_SubMenuCityGame");
}

TEST(Farm, TheViewNeverLeavesIt) {
    Play game("Farm");
    auto camera = findFirst<WorldCamera>();
    auto zoom = [&] {
        camera->zoomInOutCamera();
        game.wait(1.2f);
    };
    zoom();
    EXPECT_FLOAT_EQ(mainCamera()->size, 3.5f);
    camera->lookAt({999, 999});
    zoom();
    Rect view = mainCamera()->view();
    EXPECT_FLOAT_EQ(view.size().y, 8);
    EXPECT_NEAR(view.max.x, 218, 0.01f);
    EXPECT_NEAR(view.max.y, 12, 0.01f);
}

TEST(Farm, WaitsForWhoeverIsMadeInTheCharacterMaker) {
    Play game("Farm");
    auto list = findFirst<FigureList>();
    list->onClick();
    game.wait(1);
    game.tap(list->newCharacter->position());
    game.waitFor([] { return activeScene() == "CharacterMaker"; });
    EXPECT_TRUE(FarmVisit::isFromFarmGame);
    game.wait(1);
    returnToWorld();
    game.wait(1);
    EXPECT_EQ(activeScene(), "Farm");
}
