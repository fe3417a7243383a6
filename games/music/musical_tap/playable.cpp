#include "games/music/musical_tap/playable.h"

#include "core/game_manager/game_manager.h"
#include "engine/touch.h"

namespace musical_tap {

void Playable::pressed() {
    if (!GameManager::instance->worldLock) play();
}

}  // namespace musical_tap
