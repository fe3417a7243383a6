#pragma once
#include "world/movable.h"

/// Rises when it is let go, and bursts when it is tapped.
class FloatingBalloon : public Movable {
public:
    COMPONENT(FloatingBalloon, Movable)
    FloatingBalloon() { missed = Missed::rises; }

protected:
    void tapped() override;
};
