#pragma once
#include "engine/object.h"
#include "engine/routine.h"

struct ParadePlace {
    Vec2 at;
    float size = 1;  ///< of what it was before
};

/// Side by side, the first one on the right, and as large as the view has room for.
std::vector<ParadePlace> inARow(size_t count, Vec2 middle, float roomForOne, float largest = 1);

/// The end of a game: all vehicles that the child has finished come from one side, each to its place, and hop there.
Routine parade(std::vector<Ref<Object>> vehicles, std::vector<ParadePlace> places, float from);
