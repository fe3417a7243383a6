#pragma once
#include "engine/visual.h"

namespace snow_ride {

/// Snow with a track on it. What lies below its object stands on the snow: its height counts from there.
class Course : public Visual {
public:
    COMPONENT(Course, Visual, points, leaps, trackFrom, ice)
    std::vector<Vec2> points;  ///< tops and hollows from left to right, with soft slopes between them
    std::vector<Vec2> leaps;   ///< from one x to another there is no track: who comes along flies over
    float trackFrom = 0;
    Colour ice;                  ///< of the track, before it is painted
    std::vector<Colour> paints;  ///< take turns along the track
    float painted = 0;           ///< up to this x

    /// Of the snow.
    float height(float x) const;
    /// Where a sledge goes: along the track, and in an arc from one end of it to the next.
    Vec2 way(float x) const { return {x, wayHeight(x)}; }
    /// How steeply it rises there.
    float slope(float x) const;
    /// The same in degrees.
    float steepness(float x) const { return Vec2{1, slope(x)}.angle(); }
    bool isLeap(float x) const { return leapAt(x) != nullptr; }

    void created() override;
    Rect bounds() const override;
    void draw(Canvas& canvas) const override;

private:
    const Vec2* leapAt(float x) const;
    float wayHeight(float x) const;
    Colour trackColour(float x) const;
};

}  // namespace snow_ride
