#pragma once
#include <vector>

#include "engine/geometry.h"
#include "engine/texture.h"

/// Cuts a closed outline, given either way round, into convex parts with at most `most` corners each.
std::vector<std::vector<Vec2>> convexParts(std::vector<Vec2> outline, size_t most);

/// The outlines of all that is solid in a picture, in pixels from its lower left corner. Holes and specks do not count.
std::vector<std::vector<Vec2>> outlinesOf(const Texture& picture);
