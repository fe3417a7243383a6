#pragma once
#include <optional>

#include "engine/object.h"
#include "engine/texture.h"

namespace find_the_difference {

class DifferenceImages;

/// Compares two pictures and knows where they differ. What is touched or given away as a hint is no longer a difference.
class Differentiator : public Component {
public:
    /// A difference that was found, in pixels of the picture.
    struct DifferenceCircle {
        int radius, centreX, centreY;
    };
    COMPONENT(Differentiator, Component, subsquare, colourTolerance, expandMisMatch, differenceImages)
    int subsquare = 7;              ///< side of the blocks that are compared, and their distance
    float colourTolerance = 0.12f;  ///< so far may a channel of two blocks differ
    int expandMisMatch = 2;         ///< by so many blocks a difference is grown on all sides
    Ref<DifferenceImages> differenceImages;
    Texture image1, image2;
    std::vector<DifferenceCircle> circle;

    void enabled() override { compareImage(); }
    void compareImage();
    /// The nearest difference within reach of the finger is found; else a heart is lost.
    void searchNearestMisMatch(int touchX, int touchY, int reach);
    void searchMismatchForHint();
    /// The middle of the first difference that is left, in pixels.
    std::optional<Vec2> firstDifference() const;
    bool isMismatch(int x, int y) const { return isInside(x, y) && mismatch[size_t(y) * width + x]; }

private:
    bool isInside(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
    void markAround(int x, int y);
    void startFloodFill(int seedX, int seedY);

    int width = 0, height = 0;
    std::vector<bool> mismatch;  ///< only the middles of blocks are ever marked
};

}  // namespace find_the_difference
