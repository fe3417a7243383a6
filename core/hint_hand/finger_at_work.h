#pragma once
#include "engine/camera.h"
#include "engine/touch.h"

/// A finger is on the screen, and not only a wrist that rests on the lower edge.
inline bool isFingerAtWork() { return isPointerDown() && pointer().start.y > screenHeight / 10; }
