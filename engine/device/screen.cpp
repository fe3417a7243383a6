/*
 * Hands the flag on to SDL's switch for the screen saver.
 */
#include "engine/device/screen.h"

#include <SDL.h>

std::function<void(bool)> keepScreenAwake = [](bool isAwake) { isAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); };
