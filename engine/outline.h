#pragma once
#include <cstdint>
#include <vector>

#include "engine/geometry.h"

/// Cuts a closed outline, given either way round, into convex parts with at most `most` corners each.
std::vector<std::vector<Vec2>> convexParts(std::vector<Vec2> outline, size_t most);
