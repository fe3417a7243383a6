#pragma once
#include "engine/object.h"

/// Switches hints off: an object that carries it goes away in the frame after it was shown. What it would show later, a hand or
/// a pulse, is switched on behind the scenes.
class HiddenHint : public Component {
public:
    enum Kind { DRAG, SCALE };
    COMPONENT(HiddenHint, Component, delayTimeToActive, animationType, isPositionUpdatable)
    float delayTimeToActive = 2;
    Kind animationType = DRAG;
    bool isPositionUpdatable = false;  ///< stands where the game manager says

    void enabled() override { after(delayTimeToActive, &HiddenHint::enableObject); }
    void frame() override { hide(); }
    void enableObject();
};
