#pragma once
#include "engine/touch.h"

/// The finger is about where it came down. Small hands do not keep still, and mean a tap all the same.
inline bool isAboutThere(const Finger& finger) {
    constexpr float reach = 50;  // pixels
    return distance(finger.screen, finger.start) <= reach;
}
