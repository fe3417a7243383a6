#pragma once
#include "engine/motion.h"

namespace motion {
/// A tween carries it from one place to another, not to and fro for ever.
bool isOnItsWay(Ref<Object> what);
}  // namespace motion
