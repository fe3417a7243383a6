#pragma once
// Who hides whom: also `Movable::pressContent` and `Ground::openPlace` are written in `in_sight.cpp`.
#include "engine/routine.h"
#include "world/movable.h"

/// Or the same.
bool isBelow(const Object& one, const Object& other);

/// Whoever is too tall for the door or the window in front of him gets smaller, and what is too small for its place comes up
/// until it looks out over a blanket or the rim of a pot.
Routine lookOut(Ref<Movable> thing);

/// What is hidden on the street comes forward, with the whole pile that it belongs to.
void comeForward(Ref<Movable> bottom);
