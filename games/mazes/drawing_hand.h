#pragma once
#include <functional>
#include <vector>

#include "engine/object.h"

/// Shows that a way is drawn from a thing on. It comes back to a child that stands still.
class DrawingHand : public Component {
public:
    COMPONENT(DrawingHand, Component)
    /// The way to draw; without one it only shows how one begins.
    std::function<std::vector<Vec2>()> way;

    /// That thing waits for the finger now.
    void waitAt(Ref<Object> thing);
    void showAt(Ref<Object> thing);
    /// The child has begun.
    void leave();
    void enabled() override;

private:
    void pass(std::vector<Vec2> places);
    Call coming;
};
