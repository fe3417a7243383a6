#pragma once
#include "engine/object.h"

/// What somebody or something from a page does out of joy about its colours. Ghosts and butterflies fly, pumpkins roll, clouds
/// rain, and so on; all of them come back to their places.
enum class Trick { leap, fly, roll, launch, sway, rain, twirl };

Trick trickOf(const std::string& name);

struct TrickRoom {
    float reach = 1.6f;  ///< so far it gets away from its place
    Vec2 towards{1, 1};  ///< 1 or -1: where there is room for it
};
/// It scatters sparks, leaves or drops in its own colour on its way.
Tween perform(Ref<Object> who, Trick trick, const TrickRoom& room, Colour own);
