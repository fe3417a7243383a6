#pragma once
#include "engine/touch.h"

// For scenes in which each finger holds an object of its own.

/// What moves along with that finger; none while it holds nothing, or only what is tapped.
Ref<Object> draggedBy(const Finger& finger);
/// For who follows fingers himself, where only one of them presses: this one draws, and a button below another finger was meant
/// for nobody, since the wrist lies there.
void takeFromWrist(const Finger& finger);
