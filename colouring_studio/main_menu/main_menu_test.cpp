#include "colouring_studio/main_menu/main_menu.h"

#include <gtest/gtest.h>

#include "colouring_studio/drawing_scene/draw_view.h"
#include "colouring_studio/host/game_initializer.h"
#include "colouring_studio/host/quick_draw.h"
#include "colouring_studio/host/sprite_database.h"
#include "colouring_studio/host/ui_manager.h"
#include "engine/play.h"

namespace colouring_studio {

namespace {

void waitForMenu(Play& game) {
    game.waitFor(
        [] { return GameSceneManager::instance && activeScene() == "MainMenu" && !GameSceneManager::instance->isChanging(); });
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

void playUntilWon(Play& game, const std::string& scene) {
    game.waitFor(scene, 10);
    game.waitFor([] { return UIManager::instance->winPopup->isShown(); }, 200);
    game.wait(1);
    game.tap(findObject("ExitButton"));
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

/// From white paper into its game, with something coloured in between and something left half-way, and back with the trophy.
TEST(MainMenu, WhoWasColouredPlaysItsGame) {
    Play game("MainMenu");
    waitForMenu(game);
    while (!findObject("Fish")) {
        MainMenuUIController::instance->NextPage();
        game.wait(2);
    }
    game.tap(findObject("Fish"));
    colourQuickly(game);
    game.wait(1);
    game.tap(DrawViewUIController::instance->gameButton);
    game.waitFor("StudioFish", 10);
    EXPECT_EQ(PlayerVariableSO::value->characterName(), "Fish");
    for (bool isFinished : {false, true}) {
        game.waitFor([] { return !GameSceneManager::instance->isChanging(); });
        Ref<QuickDrawItem> item;
        game.waitFor([&] {
            for (auto& one : findAll<QuickDrawItem>())
                if (std::abs(one->position().x) < 5) item = one;
            return bool(item);
        });
        item->OnInteractionOccured();
        game.waitFor("DrawingScene", 10);
        game.wait(1);
        if (isFinished) {
            auto character = game.first<DrawableCharacter>();
            while (character && !character->isDone()) character->GotoNextPart();
        } else
            UIManager::instance->OnBackButtonClicked();
        game.waitFor([] { return activeScene() == "StudioFish" && !GameSceneManager::instance->isChanging(); }, 20);
        EXPECT_FALSE(isOpen("DrawingScene"));
        EXPECT_EQ(SpriteDatabase::Instance().holds(item->characterToDraw()->key(item->characterToDraw()->parts[0])), isFinished);
    }
    playUntilWon(game, "StudioFish");
    waitForMenu(game);
    EXPECT_TRUE(CharacterSO::named("Fish")->isColored());
}

TEST(MainMenu, AnyChildFindsItsWay) { childPlays("ColouringStudio", 150); }

}  // namespace colouring_studio
