#pragma once
#include "engine/object.h"

/// Somebody hops onto what the child has made, stays there and dances, however it moves. `seat` is a place on that thing.
Routine ride(Ref<Object> who, Ref<Object> on, Vec2 seat, float size);
