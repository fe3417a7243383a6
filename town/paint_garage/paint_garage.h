#pragma once
#include "core/world/crank.h"
#include "core/world/spray_can.h"
#include "engine/animator.h"

namespace paint_garage {

/// A wheel that winds a door up, and down again against the clock. A tap winds it all the way.
class DoorWheel : public Crank {
public:
    COMPONENT(DoorWheel, Crank, door, opens, minYPos, maxYPos, wheelSound)
    Ref<Object> door;
    std::vector<Ref<Spot>> opens;  ///< what lies behind it
    float minYPos = 0, maxYPos = 3;
    AudioClip wheelSound = "ratchet";

    void started() override;

protected:
    void stepped(float degrees) override;
    void tapped() override;
    virtual void shut() {}    ///< it has come down
    virtual void opened() {}  ///< it has left the ground

private:
    void showInside();
};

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
