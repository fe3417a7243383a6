#pragma once
#include "engine/object.h"

/// Hides its object: this scene wants no hints.
class HiddenHint : public Component {
public:
    enum Kind { drag, scale };
    COMPONENT(HiddenHint, Component, delayTimeToActive, animationType, isPositionUpdatable)
    float delayTimeToActive = 2;
    Kind animationType = drag;
    bool isPositionUpdatable = false;

    void frame() override { hide(); }
};
