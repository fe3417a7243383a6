#pragma once
#include "engine/object.h"

/// Shows that a way is drawn from a thing on. It comes back to a child that stands still.
class DrawingHand : public Component {
public:
    COMPONENT(DrawingHand, Component)
    /// That thing waits for the finger now.
    void waitAt(Ref<Object> thing);
    /// The child has begun.
    void leave();

private:
    Call coming;
};
