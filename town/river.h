#pragma once
#include "world/spot.h"

namespace town {

/// Whatever is let go there falls in and floats, up to its belly in the water, until the child takes it out. A stream carries it
/// away and throws it ashore; the sea takes all that falls into it.
class River : public Spot {
public:
    COMPONENT(River, Spot, end, movementSpeed, inSight, effect)
    float end = 3.6f;            ///< where it comes ashore, as seen from here
    float movementSpeed = 1.3f;  ///< units a second; the sea has none
    float inSight = 9;           ///< so far to both sides nothing hides what floats; from beyond it comes there
    Ref<Object> effect;
    River();
    bool catches(const Movable&) const override { return movementSpeed == 0; }

protected:
    void came(Movable& thing) override;

private:
    Routine carry(Ref<Movable> thing);
};

}  // namespace town
