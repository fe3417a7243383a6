#pragma once
#include <deque>

#include "engine/visual.h"

/// A line with round ends, through places on its object.
class LineDrawing : public Visual {
public:
    COMPONENT(LineDrawing, Visual, points, width, dash)
    std::vector<Vec2> points;
    float width = 0.2f;
    float dash = 0;  ///< how long each dash and each gap is; 0 draws through

    /// Grows to a place in the world, as a finger draws it; steps shorter than `least` are left out.
    void growTo(Vec2 place, float least = 0.1f);
    float length() const;

    Rect bounds() const override;
    void draw(Canvas& canvas) const override;
};

/// What a moving thing leaves behind: a band that is broad and bright at the thing and fades towards its end.
class Trail : public Visual {
public:
    COMPONENT(Trail, Visual, width, seconds)
    float width = 0.3f;
    float seconds = 0.4f;  ///< how long it lasts at each place

    void enabled() override { marks.clear(); }
    void lateFrame() override;
    Rect bounds() const override;
    void draw(Canvas& canvas) const override;

private:
    struct Mark {
        Vec2 place;
        float age;
    };
    std::deque<Mark> marks;
};
