#pragma once
#include "tools/workshop/pictures/library.h"
#include "tools/workshop/pictures/place.h"

namespace pictures {

/// What `NAME.icon.txt` shows: a place in a small window, 4 wide around 0 0. What lies on its layer `front` reaches over the
/// frame. `page frame=coral` gives the frame a colour.
struct Icon {
    std::vector<PlaceItem> behind, front;
    std::string file;
    std::string frame = "milk";
};
Icon readIcon(const Library& library, std::string_view name);

/// How much of its own size the place of an icon has in its frame.
constexpr float iconScale = 0.66f;

/// `icon:NAME` is square, with `round` it is round, with `behind` its layer `front` is left out.
void writeIcon(Svg& svg, const Library& library, std::string_view name, const Tints& words, const Air& air);

}  // namespace pictures
