#pragma once
// Who hides whom: also `Movable::pressContent` and `Ground::openPlace` are written in `in_sight.cpp`.
#include "engine/routine.h"
#include "world/movable.h"

/// Or the same.
bool isBelow(const Object& one, const Object& other);

/// What somebody holds or wears is taken where it is seen. Right beside that he is, whose face it must not guard.
bool isTakenAt(const Movable& thing, Vec2 finger);

/// Whoever is too tall for the door or the window in front of him gets smaller, and what is too small for its place comes up
/// until it looks out over a blanket or the rim of a pot.
Routine lookOut(Ref<Movable> thing);

/// What is hidden on the street comes forward, with the whole pile that it belongs to.
void comeForward(Ref<Movable> bottom);
