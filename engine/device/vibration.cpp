#include "engine/device/vibration.h"

#include <SDL.h>

/// The device itself, which is the first of those that can shake. None on most desktops.
static SDL_Haptic* shaker() {
    static SDL_Haptic* found = [] {
        SDL_Haptic* one = SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0 && SDL_NumHaptics() > 0 ? SDL_HapticOpen(0) : nullptr;
        return one && SDL_HapticRumbleInit(one) == 0 ? one : nullptr;
    }();
    return found;
}

std::function<void(float, float)> vibrate = [](float seconds, float strength) {
    if (auto one = shaker()) SDL_HapticRumblePlay(one, strength, static_cast<Uint32>(seconds * 1000));
};
