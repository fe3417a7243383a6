#pragma once
#include <functional>
#include <vector>

#include "engine/object.h"

/// Shows how a way is drawn from a thing on: its first step, again and again. It comes back to a child that stands still.
class DrawingHand : public Component {
public:
    COMPONENT(DrawingHand, Component)
    /// The way to draw, from the thing on; without one the hand draws to the right.
    std::function<std::vector<Vec2>()> way;

    /// That thing waits for the finger now.
    void waitAt(Ref<Object> thing);
    void showAt(Ref<Object> thing);
    /// The child has begun.
    void leave();
    void enabled() override;

private:
    Routine draw(std::vector<Vec2> places);
    Call coming;
};
