#pragma once
#include "engine/object.h"

/// The finger that touches a holder takes what is seen in it instead, and all that this does when it is pressed begins: a radio
/// plays, a can sprays.
void pressInstead(Ref<Object> thing);
