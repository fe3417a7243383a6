#include "core/hint_hand/standstill.h"

#include "engine/camera.h"
#include "engine/game.h"
#include "engine/touch.h"

/// A hand that holds the device is at work only where it taps a button.
bool isFingerAtWork() { return isPointerDown() && (!isResting(pointer()) || (isPointerPressed() && isPointerOverInterface())); }

float Standstill::count() { return seconds = isFingerAtWork() ? 0 : seconds + frameSeconds(); }
