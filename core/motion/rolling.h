#pragma once
#include "engine/object.h"

/// A wheel: it turns by as much as it is carried along.
class Rolling : public Component {
public:
    COMPONENT(Rolling, Component, radius)
    float radius = 0.5f;

    void enabled() override;
    void lateFrame() override;

private:
    float last = 0;
};
