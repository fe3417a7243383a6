/*
 * Enters the game as its scene starts and has each finger hold.
 */
#include "engine/touch.h"
#include "games/music/guitar/scene_manager_guitar.h"

namespace guitar {

void SceneManagerGuitar::started() {
    enterGame();
    letEachFingerHold();
}

}  // namespace guitar
