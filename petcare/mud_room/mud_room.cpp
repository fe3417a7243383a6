#include "petcare/mud_room/mud_room.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

namespace mud_room {

void SceneManagerMudRoom::started() {
    World::started();
    GameManager::instance->disableClickOnScreen = false;
    SoundManager::instance->playBackgroundMusic(bgSound, true);
}

}  // namespace mud_room
