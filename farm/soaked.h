#pragma once
#include "world/creature.h"
#include "world/vessel.h"

namespace farm {

/// Is added to whoever gets wet. He laughs, takes on the colour of the water, and dries again.
class Soaked : public Component {
public:
    COMPONENT(Soaked, Component)
    /// All who are within this box get wet, but for one: to be called in each frame.
    static void wetIn(const Rect& box, Colour water, const Movable* dry = nullptr);

    void created() override;
    void frame() override;

private:
    Colour dry, water;
    float wetness = 0;
    double rainedAt = 0;
};

/// A tap with room for somebody who wants a shower.
class ShowerTap : public Faucet {
public:
    COMPONENT(ShowerTap, Faucet)
    void frame() override;
};

}  // namespace farm
