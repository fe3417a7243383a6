#pragma once
#include "engine/audio.h"
#include "engine/object.h"

namespace car_dash {

class CarControllerHillClimbing;

/// Something on the road that answers when the car comes.
class RoadSide : public Component {
public:
    COMPONENT(RoadSide, Component)
    void contactBegan(Collider& other) override;

protected:
    virtual void meet(CarControllerHillClimbing& car) = 0;
};

class SkyStars : public RoadSide {
public:
    COMPONENT(SkyStars, RoadSide, audio)
    AudioClip audio;

protected:
    void meet(CarControllerHillClimbing& car) override;
};

class GiftBoxCarDash : public RoadSide {
public:
    COMPONENT(GiftBoxCarDash, RoadSide)

protected:
    void meet(CarControllerHillClimbing& car) override;
};

/// Flies off when the car hits it.
class FloatObjects : public RoadSide {
public:
    COMPONENT(FloatObjects, RoadSide)

protected:
    void meet(CarControllerHillClimbing& car) override;
};

class WaterSplashCarDash : public RoadSide {
public:
    COMPONENT(WaterSplashCarDash, RoadSide)

protected:
    void meet(CarControllerHillClimbing& car) override;
};

/// Shakes whoever drives over it.
class BumpyStoneCarDash : public RoadSide {
public:
    COMPONENT(BumpyStoneCarDash, RoadSide)

protected:
    void meet(CarControllerHillClimbing& car) override;
};

class BoosterCarDash : public RoadSide {
public:
    COMPONENT(BoosterCarDash, RoadSide)

protected:
    void meet(CarControllerHillClimbing& car) override;
};

/// Somebody beside the road who cheers when the car comes by.
class FriendCarDash : public RoadSide {
public:
    COMPONENT(FriendCarDash, RoadSide, cheer)
    AudioClip cheer;
    void pressed() override;

protected:
    void meet(CarControllerHillClimbing&) override { pressed(); }
};

class EndPointCarDash : public RoadSide {
public:
    COMPONENT(EndPointCarDash, RoadSide)

protected:
    void meet(CarControllerHillClimbing& car) override;
};

}  // namespace car_dash
