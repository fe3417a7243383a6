#pragma once
#include <functional>
#include <vector>

#include "engine/geometry.h"

/// The shortest way between two places that keeps as far from all walls as it can; none if there is no way. `isFree` tells
/// whether there is so much room around a place.
std::vector<Vec2> wayThrough(Vec2 from, Vec2 to, const std::function<bool(Vec2 place, float room)>& isFree);
