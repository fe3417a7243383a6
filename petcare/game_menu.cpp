#include "petcare/game_menu.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/game.h"
#include "petcare/pet_house.h"

/// A game that is not there yet has no place in the row.
void GameMenu::created() {
    for (auto& game : games) {
        if (sceneExists(game->name)) continue;
        game->setParent(this);
        game->hide();
    }
}

void GameMenu::enabled() { stopTime(); }
void GameMenu::disabled() { startTime(); }

void GameMenu::loadGame(std::string sceneName) {
    playClick();
    hide();
    PetHouse::instance->goToScene(sceneName);
}

void GameMenu::goHome() {
    playClick();
    hide();
    PetHouse::instance->goBack();
}
