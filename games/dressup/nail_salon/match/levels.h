#pragma once
#include "games/dressup/nail_salon/menu_item_selector.h"

namespace nail_salon {

/// A thing that a finished nail has.
struct ItemData {
    int indexNumber = 0;
    DesignItemType itemType{};
    int colorIndex = -1;  ///< on the colour bar, for patterns and white stickers
    float size = 1;
    Vec2 position;
};
struct FingureData {
    bool isPlain = true;  ///< `colorIndex` is one of the colours; else a gradient, or from 12 on a glitter
    int colorIndex = 0;
    std::vector<ItemData> data;
};
/// Finished nails for a guest, from the thumb on.
struct HandData {
    int characterNumber = 0;
    std::vector<FingureData> fdata;
};
const std::vector<HandData>& levels();
/// As the levels spell it.
std::string nameOf(DesignItemType type);

/// The one that was chosen in the menu.
inline int SELECTEDLEVELDATA = 0;

}  // namespace nail_salon
