#pragma once
#include <optional>

#include "engine/texture.h"

namespace find_the_difference {

/// Where two pictures differ, in pixels. What is taken away, since it was found, is no longer a difference.
class Differences {
public:
    Differences() = default;
    Differences(const Texture& one, const Texture& other);
    /// The middle of the one nearest to the finger, if any is within its reach.
    std::optional<Vec2> take(Vec2 finger, float reach);
    std::optional<Vec2> takeAny();

private:
    struct Block {
        int column, row;
        Vec2 middle() const;
    };
    bool isInside(Block block) const;
    bool isDifferent(Block block) const;
    void markAround(Block block);
    Vec2 takeAll(Block from);

    int columns = 0, rows = 0;
    std::vector<bool> marks;
};

}  // namespace find_the_difference
