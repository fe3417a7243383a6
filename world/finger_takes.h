#pragma once
#include "engine/object.h"

/// The finger that touches a holder takes what is seen in it instead, and all that this does when it is pressed begins: a radio
/// plays, a can sprays.
void pressInstead(Ref<Object> thing);

/// Whoever is seen there, below what is touched or in it. The programs of the app hand this to the engine, as `whoIsMeant`.
Ref<Object> meantInWorld(const Ref<Object>& touched, Vec2 finger);
