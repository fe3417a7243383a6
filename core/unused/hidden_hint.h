#pragma once
#include "engine/object.h"
#include "engine/until_closed.h"

/// Switches hints off: an object that carries it goes away in the frame after it was shown. What it would show later, a hand or
/// a pulse, is switched on behind the scenes.
class HiddenHint : public Component {
public:
    enum Kind { DRAG, SCALE };
    COMPONENT(HiddenHint, Component, delayTimeToActive, animationType, isPositionUpdatable)
    float delayTimeToActive = 2;
    Kind animationType = DRAG;
    bool isPositionUpdatable = false;  ///< stands where `place` says
    static inline UntilClosed<Vec2> place;

    void enabled() override { after(delayTimeToActive, &HiddenHint::enableObject); }
    void frame() override { hide(); }
    void enableObject();
};
