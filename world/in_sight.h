#pragma once
// Who hides whom.
#include "engine/routine.h"
#include "engine/sprite.h"
#include "world/movable.h"

/// Or the same.
bool isBelow(const Object& one, const Object& other);

/// What of the whole that it belongs to is painted in front of it.
std::vector<Ref<Sprite>> paintedBefore(const Object& thing, const Object& whole);

/// Whoever is too tall for the door or the window in front of him gets smaller, and what is too small for its place comes up
/// until it looks out over a blanket or the rim of a pot.
Routine lookOut(Ref<Movable> thing);
