#pragma once
#include "tools/workshop/pictures/library.h"
#include "tools/workshop/pictures/place.h"

namespace pictures {

/// What `NAME.postcard.txt` shows: a place that ends where its first line says, `page 8 6`, with 0 0 in its middle.
struct Postcard {
    Vec2 size;
    std::vector<PlaceItem> items;
    std::string file;
};
/// Lines with `original` belong only to the first version, those with `changed` only to the other.
Postcard readPostcard(const Library& library, std::string_view name, bool isChanged = false);

/// `postcard:NAME`; `postcard:NAME changed` is its other version.
void writePostcard(Svg& svg, const Library& library, std::string_view name, const Tints& words);

}  // namespace pictures
