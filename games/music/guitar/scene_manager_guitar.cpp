#include "games/music/guitar/scene_manager_guitar.h"

#include "engine/touch.h"

namespace guitar {

void SceneManagerGuitar::started() {
    enterGame();
    letEachFingerHold();
}

}  // namespace guitar
