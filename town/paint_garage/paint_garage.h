#pragma once
#include "core/world/crank.h"
#include "core/world/spray_can.h"
#include "engine/animator.h"

namespace paint_garage {

/// That of the garage. What is painted on the car comes off behind the shutter.
class GarageWheel : public DoorWheel {
public:
    COMPONENT(GarageWheel, DoorWheel, whiteCar, car, bubbles)
    Ref<SprayedSurface> whiteCar;
    Ref<Animator> car;
    Ref<Particles> bubbles;

protected:
    void shut() override;
    void opened() override;
};

/// The screw of the jack, which rises with its own plate.
class JackScrew : public DoorWheel {
public:
    COMPONENT(JackScrew, DoorWheel)
};

}  // namespace paint_garage
