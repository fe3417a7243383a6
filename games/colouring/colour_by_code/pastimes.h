#pragma once
#include "engine/object.h"

namespace colour_by_code {

/// A friend and a thing that the child has painted, which has come to its place.
struct Pastime {
    Ref<Object> who, thing;
    Vec2 floor;  ///< the ground, or the pond, below the thing
    Vec2 seat;   ///< on the thing, for who rides
};

/// What the friend does with it in the end: `bathes` while the fish leaps over the pond, `wears` a butterfly, goes `through` a
/// house, `licks` an ice cream, or `rides`.
Routine enjoy(const Pastime& pastime, std::string_view how);

}  // namespace colour_by_code
