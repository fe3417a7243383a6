#pragma once
#include <optional>
#include <vector>

#include "engine/motion.h"

/// A value over time, given by a few keys. It flows softly through them: it comes to rest where it turns back, never goes
/// past a key, and keeps its pace where it only passes one.
class Curve {
public:
    enum class Way { soft, stepped };

    struct Key {
        float time, value;
        std::optional<Ease> ease;  ///< the way to here from the key before, if not a soft one
    };

    Curve() = default;
    /// One that goes round is where it began after `length`.
    Curve(std::vector<Key> keys, float length, bool goesRound, Way way = Way::soft);

    float at(float time) const;
    /// One that never changes.
    bool isFlat() const;

private:
    struct Point {
        float time, value, slope;
        int ease;  ///< none: -1
    };
    std::vector<Point> points;
    Way way = Way::soft;
};
