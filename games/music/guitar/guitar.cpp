/*
 * Begins the game and has each finger hold by itself.
 */
#include "games/music/guitar/guitar.h"

#include "engine/touch.h"

namespace guitar {

void GuitarGame::started() {
    beginGame();
    letEachFingerHold();
}

}  // namespace guitar
