#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/collider.h"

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

/// A switch in the road: it opens one way and closes another.
class ColliderActiveDeactive : public RoadSide {
public:
    COMPONENT(ColliderActiveDeactive, RoadSide, colliderToActive, colliderToDeactive, animatorToActive, animatorToDective)
    Ref<Collider> colliderToActive, colliderToDeactive;
    Ref<Animator> animatorToActive, animatorToDective;

protected:
    void meet(CarControllerHillClimbing& car) override;
};

/// Posts that bar the road. Who came past their switch through the air waits a little, and they let it through.
class RoadPosts : public RoadSide {
public:
    COMPONENT(RoadPosts, RoadSide)

protected:
    void meet(CarControllerHillClimbing& car) override;
};

/// A ring that takes the car round on its inner side. The switch before it sets it going for one round, so it lets through who
/// comes back; and it never takes a car out of the child's hand.
class RollerCoster : public RoadSide {
public:
    COMPONENT(RollerCoster, RoadSide, radius)
    float radius = 3.4f;
    void frame() override;

protected:
    void meet(CarControllerHillClimbing& car) override;

private:
    Vec2 way() const;
    void letGo();

    Ref<CarControllerHillClimbing> rider;
    float speed = 0, degrees = 0;  ///< how fast it came, and how far round it is
    Vec2 gap;                      ///< between the ring and where the car came in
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
