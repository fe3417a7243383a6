#include "colouring_studio/main_menu/main_menu.h"

#include <gtest/gtest.h>

#include "colouring_studio/drawing_scene/draw_view.h"
#include "colouring_studio/host/game_initializer.h"
#include "engine/play.h"

namespace colouring_studio {

namespace {

void waitForMenu(Play& game) {
    game.waitFor([] {
        return GameSceneManager::instance && activeScene() == "MainMenu" && !GameSceneManager::instance->isChanging();
    });
    game.wait(0.7f);
}

/// Along the outline, as the hand shows it.
void colourQuickly(Play& game) {
    game.waitFor([] { return activeScene() == "DrawingScene" && !GameSceneManager::instance->isChanging(); });
    auto character = game.first<DrawableCharacter>();
    for (int tries = 0; !character->isDone(); tries++) {
        ASSERT_LT(tries, 40) << "something of " << character->activePart()->part->name << " cannot be reached";
        game.wait(1.1f);
        Vec2 middle = character->activePart()->lines->bounds().middle();
        for (Vec2 point : character->missing()) {
            game.press(mix(point, middle, 0.3f));
            game.moveTo(mix(point, middle, 0.05f));
            game.moveTo(mix(point, middle, 0.2f));
            game.lift();
        }
        game.wait(DrawableCharacter::WAIT_TIME);
    }
    game.waitFor([] { return DrawViewUIController::instance->gameButton->isShown(); }, 10);
}

}  // namespace

TEST(MainMenu, EachPageHasSomebodyWhoKeepsItsColours) {
    Play game("MainMenu");
    for (auto name : {"Frog", "Pineapple", "Boom", "Octopus", "Van"}) {
        waitForMenu(game);
        auto somebody = findObject(name);
        ASSERT_TRUE(somebody) << name;
        EXPECT_FALSE(CharacterSO::named(name)->isColored());
        game.tap(somebody);
        colourQuickly(game);
        game.wait(2.5f);
        CommonCallbacks::OnGameModeChangeRequested(GameMode::Menu);
        waitForMenu(game);
        EXPECT_TRUE(CharacterSO::named(name)->isColored());
        game.wait(1);
        game.tap(findObject(name));
        game.wait(1);
        ASSERT_TRUE(MainMenuUIController::instance->modeSelectionPanel->isShown());
        game.tap(findObject("CloseButton"));
        game.wait(0.3f);
        MainMenuUIController::instance->NextPage();
        game.wait(2);
    }
}

}  // namespace colouring_studio
