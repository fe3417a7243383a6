#pragma once
#include "engine/collider.h"

/// Where a hand leads that shows how to rub or paint: to what is left, and not to the same place again and again.
class BareSpot {
public:
    Ref<Object> at(Vec2 place);
    /// The place that is farthest from all that lies there already.
    Ref<Object> among(const std::vector<Vec2>& places, const std::vector<Object*>& marks);
    /// The same anywhere on a thing.
    Ref<Object> on(const Collider& thing, const std::vector<Object*>& marks);

private:
    Ref<Object> spot;
};
