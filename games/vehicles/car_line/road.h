#pragma once
#include <optional>

#include "engine/audio.h"
#include "engine/object.h"

namespace car_line {

/// A road that the child has drawn. It carries cars, and lets them through from below.
class DrawnRoad : public Component {
public:
    COMPONENT(DrawnRoad, Component, spacing)
    std::vector<Vec2> points;
    float spacing = 0.1f;

    void addPoint(Vec2 newPoint);
    /// It is finished. An end that almost reaches an island is joined to it; all else stays as the child has drawn it.
    void settle();
    float length() const;
    /// Its beginning vanishes; all of it, if it is no longer than that.
    void shorten(float by);

private:
    void joinEnd();
    static std::optional<Vec2> groundNear(Vec2 end);
    void show();
};

/// Lets the finger draw roads wherever nothing is in the way. They are its children.
class RoadPen : public Component {
public:
    COMPONENT(RoadPen, Component, line, forbiddenLayer, drawingSound)
    Ref<DrawnRoad> line;  ///< a template
    std::string forbiddenLayer;
    AudioClip drawingSound;

    void frame() override;
    void endDraw();

private:
    void forgetOldest();
    void beginDraw();
    Ref<DrawnRoad> currentLine;
    bool isRoad = false;   ///< no tap, and no grazing of what is in the way
    bool isSpent = false;  ///< the finger has drawn its road, or came for something else, and draws after it was lifted
};

}  // namespace car_line
