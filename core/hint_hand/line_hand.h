#pragma once
#include "engine/object.h"
#include "engine/sprite.h"

/// The hand that shows how lines are drawn: it goes along their points, again and again. Copy `core/hint_hand/line_hand`.
class LineHand : public Component {
public:
    COMPONENT(LineHand, Component, handObject, animSpeed)
    Ref<Object> handObject;  ///< what moves
    float animSpeed = 3;     ///< seconds for all lines together

    void followLine(const std::vector<Vec2>& points) { followLines({points}); }
    /// One after another; it lifts in between.
    void followLines(std::vector<std::vector<Vec2>> lines);
    void end() { hide(); }

private:
    void pass(size_t line);
    std::vector<std::vector<Vec2>> lines;
};
