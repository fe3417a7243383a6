#pragma once
#include "engine/touch.h"

/// The finger is about where it came down. Small hands do not keep still, and mean a tap all the same.
inline bool isAboutThere(const Finger& finger) {
    constexpr float reach = 50;  // pixels
    return distance(finger.screen, finger.start) <= reach;
}

/// In `released`: the finger has only tried out what it touched. For a thing that is to be carried that is no mistake.
inline bool isOnlyTapped() { return !isTouchLost() && isAboutThere(touchingFinger()); }
