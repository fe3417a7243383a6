#pragma once
#include "engine/picture.h"
#include "engine/visual.h"

namespace fire_work {

/// A picture made of light: its sparks fly out of one point, each to its place, hang there and rain down.
class SparkPicture : public Visual {
public:
    COMPONENT(SparkPicture, Visual, glow, core, across, width, life)
    Picture glow, core;  ///< a spark's light in the picture's colour, and its white heart
    int across = 15;     ///< sparks in a row
    float width = 3;     ///< of the whole picture
    float life = 2.4f;   ///< seconds

    /// Of the picture's upper part only, if `from` says so. Dark spots stay night, as eyes do.
    void paint(const Picture& picture, float from = 0);
    /// One more where a finger goes: they hang there until `rainDown`.
    void add(Vec2 place, Colour colour);
    /// A line, each of its points a cluster of sparks in the colours of the rainbow.
    void paint(const std::vector<Vec2>& line);
    /// Now, to make room.
    void rainDown();
    void frame() override;
    Rect bounds() const override;
    void draw(Canvas& canvas) const override;

private:
    struct Spark {
        Vec2 place;
        Colour colour;
        float late;  ///< to fall
    };
    Vec2 placeOf(const Spark& spark) const;
    std::vector<Spark> sparks;
    float age = 0, reach = 0;
    bool isGrowing = false;  ///< a finger still draws it
};

}  // namespace fire_work
