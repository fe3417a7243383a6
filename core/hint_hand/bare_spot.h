#pragma once
#include <functional>

#include "engine/collider.h"

/// Where a hand leads that shows how to rub or paint: to what is left, and not to the same place again and again.
/// `{sponge, bare.on(*hull, foam->children())}` is such a move, and `bare.at(surface->barestPlace())` its goal on a
/// `PaintSurface`.
class BareSpot {
public:
    Ref<Object> at(Vec2 place);
    /// The free place on a thing that is farthest from all that lies there already.
    Ref<Object> on(const Collider& thing, const std::vector<Object*>& marks, const std::function<bool(Vec2)>& isFree = {});

private:
    Ref<Object> spot;
};
