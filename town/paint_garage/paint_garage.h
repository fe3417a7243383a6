#pragma once
#include "engine/animator.h"
#include "world/crank.h"
#include "world/spray_can.h"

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

SPOT(GarageShelf, Spot, takes = "Food, SprayCan");

}  // namespace paint_garage
