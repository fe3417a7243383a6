#include "engine/touch.h"
#include "games/music/guitar/guitar.h"

namespace guitar {

void GuitarGame::started() {
    enterGame();
    letEachFingerHold();
}

}  // namespace guitar
