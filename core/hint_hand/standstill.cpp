#include "core/hint_hand/standstill.h"

#include "engine/camera.h"
#include "engine/game.h"
#include "engine/touch.h"

bool isFingerAtWork() { return isPointerDown() && !isResting(pointer()); }

float Standstill::count() { return seconds = isFingerAtWork() ? 0 : seconds + frameSeconds(); }
