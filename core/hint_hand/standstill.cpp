#include "core/hint_hand/standstill.h"

#include <algorithm>

#include "engine/camera.h"
#include "engine/game.h"
#include "engine/touch.h"

bool isFingerAtWork() { return isPointerDown() && !isResting(pointer()); }

Waiting nextTouch(float patience) {
    double due = gameSeconds() + patience;
    return until([due] { return gameSeconds() > due || std::ranges::any_of(fingers(), &Finger::isNew); });
}

float Standstill::count() { return seconds = isFingerAtWork() ? 0 : seconds + frameSeconds(); }
