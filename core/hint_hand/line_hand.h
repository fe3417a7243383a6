#pragma once
#include "engine/object.h"
#include "engine/sprite.h"

/// The hand that shows how a line is drawn: it goes along its points, again and again. Copy `core/hint_hand/line_hand`.
class LineHand : public Component {
public:
    COMPONENT(LineHand, Component, handObject, animSpeed)
    Ref<Object> handObject;  ///< what moves
    float animSpeed = 3;     ///< seconds for the whole line

    void followLine(std::vector<Vec2> points);
    void end() { hide(); }

private:
    void pass(const std::vector<Vec2>& points);
};
