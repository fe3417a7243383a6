#pragma once
#include "tools/workshop/pictures/library.h"
#include "tools/workshop/pictures/place.h"

namespace pictures {

/// Writes anything by its name: a drawing, a figure in a pose (`dara:wave`), a drawing of the package (`noto:cow`), a text.
/// `words` are its tints and other options. 0 0 is the place it stands on, or its middle.
void writeThing(Svg& svg, const Library& library, std::string_view name, const Tints& words, const Air& air);

/// Writes a place as a view that is so wide shows it.
void writePlace(Svg& svg, const Library& library, const std::vector<PlaceItem>& items, float width, const std::string& file);

/// Writes what a picture's name says, with its size, turn, mirror and air. A word that changes nothing is an error.
void writePicture(Svg& svg, const Library& library, const Line& name);

}  // namespace pictures
