#pragma once
#include "engine/object.h"

/// Colour soaks into a page: what is coloured appears from where the finger is and spreads over its white paper, which is
/// hidden when it is covered. Then all that is `Alive` in it greets the child.
void soakIn(Ref<Object> paper, Ref<Object> coloured, Vec2 finger);

/// Gives a thing a collider as large as what is seen of it and below it, and never too small for a small hand.
void makeTouchable(Object& thing);
