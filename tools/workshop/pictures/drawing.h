#pragma once
#include <filesystem>
#include <string_view>

#include "engine/picture_data.h"

namespace pictures {

/// So many pixels does a screen 1080 high have for one unit of the world.
constexpr float fullDensity = 108;

/// Draws any picture by its name, as engine/picture_name.h explains it. The words of a name are
/// - a number: the size it is drawn at; 10x6: its middle stretched to that size;
/// - turn=20: degrees with the clock; flip: in a mirror;
/// - haze=0.5 air=sea: so much air before it, by day (`sky`) unless said otherwise;
/// - uncoloured: white, with lines, as in a colouring page; lines: only those, lines=sky: in a light colour, for dark paper;
/// - only=coral: only what is painted in that colour;
/// - reduced=3: made 3 times smaller after it was drawn, so that the lines of a colouring page become thinner, too;
/// - readable: code reads or paints its pixels;
/// - blank: a figure in white, to be painted; part=head, part=arms+legs: only these parts of it, without eyes and mouth;
/// - leaf=sun, fur=coral, fleece=off and so on: other colours, clothes taken off.
/// A name that says something unknown throws a ContentError.
PictureData draw(std::string_view name, float density = fullDensity);

/// Draws a picture into the folder of all pictures, unless the one there still comes from the same sources. True if it
/// was drawn.
bool drawInto(const std::filesystem::path& folder, std::string_view name, float density = fullDensity);

}  // namespace pictures
