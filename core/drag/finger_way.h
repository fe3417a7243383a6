#pragma once
#include <array>

#include "engine/geometry.h"

// The way that a finger takes in a thirtieth of a second gives a throw its speed. A slow device hears of the finger only now and
// then, and of a longer way at once.

/// In each frame in which it drags.
void followWay(std::array<Vec2, 2>& way, int& silentFrames, Vec2 finger);
/// When it lifts: nothing, if it had come to rest.
Vec2 lastWay(std::array<Vec2, 2> way, int silentFrames, Vec2 finger);
