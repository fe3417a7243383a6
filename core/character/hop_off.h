#pragma once
#include "engine/object.h"

/// Somebody who was hidden somewhere hops out of it, waves, and is off to the nearer side.
class HopsOff : public Component {
public:
    COMPONENT(HopsOff, Component, landing)
    Vec2 landing;  ///< where it waves

    void started() override { run(hop()); }

private:
    Routine hop();
};

void hopOff(const Ref<Object>& who, Vec2 from, Vec2 landing);
