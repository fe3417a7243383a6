/*
 * Enters the game at the start and has each finger hold.
 */
#include "games/music/guitar/scene_manager_guiter.h"

#include "engine/touch.h"

namespace guitar {

void SceneManagerGuiter::started() {
    enterGame();
    letEachFingerHold();
}

}  // namespace guitar
