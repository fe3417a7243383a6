#pragma once
#include <filesystem>

#include "engine/picture_data.h"
#include "tools/workshop/pictures/svg.h"

namespace pictures {

/// No drawing reaches further than this from its 0 0.
constexpr Rect everything{{-5000, -5000}, {5000, 5000}};

/// Where something can be seen of `svg.document(everything)`, in its units, y down.
Rect inkOf(const std::string& document);

/// Draws what is visible of `svg.document(view)`, with one clear pixel around it; 0 0 lies exactly between pixels.
/// 100 units of the drawing take `density` pixels.
PictureData render(const std::string& document, float density, const Rect& view = everything);

/// Draws a part of it into a PNG.
void renderPng(const Svg& svg, const Rect& view, const std::filesystem::path& file);

/// Tells apart what comes out differently: another text, another density, another font.
uint64_t sourceOf(const std::string& document, float density);

}  // namespace pictures
