#pragma once
#include <optional>
#include <string_view>

#include "engine/geometry.h"

/// A colour by its name in the palette, `leaf`, `leaf-light` or `leaf-dark`, or as `#e5484d` with or without alpha.
std::optional<Colour> colourNamed(std::string_view name);
/// The same for code; an unknown name throws.
Colour colour(std::string_view name);
