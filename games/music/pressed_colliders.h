#pragma once
#include "engine/collider.h"

/// Hears every finger that comes down on one of the colliders on this object and below it.
class PressedColliders : public Component {
public:
    COMPONENT(PressedColliders, Component)
    std::vector<Ref<Collider>> colliders;  ///< in the order of the scene

    void started() override { colliders = object().allBelow<Collider>(); }
    void frame() override;

protected:
    virtual void press(int index) = 0;
};
