#pragma once
#include <optional>

#include "engine/audio.h"
#include "engine/object.h"

namespace car_line {

/// A road that the child has drawn. It carries cars, and lets them through from below.
class DrawnRoad : public Component {
public:
    COMPONENT(DrawnRoad, Component, pointsMinDistance)
    std::vector<Vec2> points;
    float pointsMinDistance = 0.1f;

    void addPoint(Vec2 newPoint);
    Vec2 getLastPoint() const { return points.back(); }
    /// It is finished: its ends bend to the ground or the road beside them. Then it tightens like a rope until a car can drive
    /// over it, whatever the child has drawn.
    void settle();
    /// At once, since a car is coming.
    void finish();
    void frame() override;

private:
    void straighten();
    void joinEnd();
    bool isSteep() const;
    void tighten();
    struct Neighbour {
        Vec2 place;
        Ref<DrawnRoad> road;  ///< that it belongs to, if it is no ground
    };
    std::optional<Neighbour> groundNear(Vec2 end) const;
    void takeIn(Ref<DrawnRoad> road);
    void show();
    int framesToSettle = 0;
};

/// Lets the finger draw roads wherever nothing is in the way. They are its children.
class RoadPen : public Component {
public:
    COMPONENT(RoadPen, Component, line, cantDrawOverLayer, lineWidth, lineDrawSound)
    Ref<DrawnRoad> line;  ///< a template
    std::string cantDrawOverLayer;
    float lineWidth = 0.2f;
    AudioClip lineDrawSound;

    void frame() override;
    void endDraw();
    /// The roads stay as they are now.
    void finish();

private:
    void beginDraw();
    Ref<DrawnRoad> currentLine;
};

}  // namespace car_line
