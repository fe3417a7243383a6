#include "petcare/game_menu.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/game.h"
#include "petcare/pet_house.h"

void GameMenu::enabled() {
    int count = 0;
    for (auto& game : games) {
        game->setShown(sceneExists(game->name));
        count += game->isShown();
    }
    int columns = std::clamp(count, 1, grid->columns), rows = (count + grid->columns - 1) / grid->columns;
    grid->object().setLocalPosition(Vec2{-float(columns - 1), float(rows - 1)} * grid->cell / 2);
    stopTime();
}

void GameMenu::disabled() { startTime(); }

void GameMenu::loadGame(std::string sceneName) {
    SoundManager::instance->playButtonSound();
    hide();
    PetHouse::instance->goToScene(sceneName);
}
