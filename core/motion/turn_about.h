#pragma once
#include "engine/object.h"

/// Turns a thing to face the other way.
inline void turnAbout(Object& object) { object.setFlip(object.flip().x, object.flip().y == 0 ? 180 : 0); }
