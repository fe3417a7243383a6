#pragma once
#include "engine/until_closed.h"
#include "games/dressup/nail_salon/nail_tools.h"

namespace nail_salon {

/// A thing that a finished nail has.
struct DecorationData {
    int index = 0;
    DecorationType itemType{};
    int colorIndex = -1;  ///< on the colour bar, for patterns and white stickers
    float size = 1;
    Vec2 position;
};
struct NailData {
    bool isPlain = true;  ///< `colorIndex` is one of the colours; else a gradient, or from 12 on a glitter
    int colorIndex = 0;
    std::vector<DecorationData> data;
};
/// The palette with the paint that a nail asks for, and which one that is.
std::pair<NailPalette::Kind, int> paintIn(const NailData& nail);
Texture paintOf(const NailData& nail);

/// Finished nails for a guest, from the thumb on.
struct HandData {
    int guest = 0;
    std::vector<NailData> nails;
};
const std::vector<HandData>& levels();
/// As the levels spell it.
std::string nameOf(DecorationType type);

/// The one that was chosen in the menu.
inline UntilClosed<int> chosenLevel;

}  // namespace nail_salon
