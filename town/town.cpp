#include "town/town.h"

#include "core/analytics/firebase_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

namespace town {

void CitiGameManager::started() {
    World::started();
    SoundManager::instance->StopBgMusic();
    FirebaseManager::instance->LogEventSceneName();
    GameManager::instance->selectedSubmenuName = "0_SubMenuCityGame";
}

void CitiGameBallon::BlastBallon() {
    copyAt(objectTemplate("core/effects/pop"), middle());
    World::soundFrom("pop", position());
    destroy();
}

}  // namespace town
