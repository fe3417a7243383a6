#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "games/vehicles/car_dash/car.h"
#include "games/vehicles/on_road.h"

namespace car_dash {

class Star : public OnRoad<Car> {
public:
    COMPONENT(Star, Component, audio)
    AudioClip audio;

protected:
    void meet(Car& car) override;
};

class GiftBox : public OnRoad<Car> {
public:
    COMPONENT(GiftBox, Component)

protected:
    void meet(Car& car) override;
};

/// Flies off when the car hits it, and the car passes it from then on.
class LooseThing : public OnRoad<Car> {
public:
    COMPONENT(LooseThing, Component)

protected:
    void meet(Car& car) override;
};

class Puddle : public OnRoad<Car> {
public:
    COMPONENT(Puddle, Component)

protected:
    void meet(Car& car) override;
};

/// Shakes whoever drives over it.
class BumpyStone : public OnRoad<Car> {
public:
    COMPONENT(BumpyStone, Component)

protected:
    void meet(Car& car) override;
};

class Booster : public OnRoad<Car> {
public:
    COMPONENT(Booster, Component)

protected:
    void meet(Car& car) override;
};

/// A switch in the road: it opens one way and closes another.
class RoadSwitch : public OnRoad<Car> {
public:
    COMPONENT(RoadSwitch, Component, colliderOn, colliderOff, animatorOn, animatorOff)
    Ref<Collider> colliderOn, colliderOff;
    Ref<Animator> animatorOn, animatorOff;

protected:
    void meet(Car& car) override;
};

/// Posts that bar the road. Who came past their switch through the air waits a little, and they let it through.
class RoadPosts : public OnRoad<Car> {
public:
    COMPONENT(RoadPosts, Component)

protected:
    void meet(Car& car) override;
};

/// A ring that takes the car round on its inner side. The switch before it sets it going for one round, so it lets through who
/// comes back; and it never takes a car out of the child's hand.
class RollerCoaster : public OnRoad<Car> {
public:
    COMPONENT(RollerCoaster, Component, radius)
    float radius = 3.4f;
    void frame() override;

protected:
    void meet(Car& car) override;

private:
    Vec2 way() const;
    void letGo();

    Ref<Car> rider;
    float speed = 0, degrees = 0;  ///< how fast it came, and how far round it is
    Vec2 gap;                      ///< between the ring and where the car came in
};

/// Somebody beside the road or under it who is glad when the car comes by.
class Friend : public OnRoad<Car> {
public:
    COMPONENT(Friend, Component, cheer)
    AudioClip cheer;
    void rejoice();

protected:
    void meet(Car&) override { rejoice(); }
};

/// Stands beside the road, and is also glad of a tap.
class Spectator : public Friend {
public:
    COMPONENT(Spectator, Friend)
    void pressed() override { rejoice(); }
};

class Finish : public OnRoad<Car> {
public:
    COMPONENT(Finish, Component)

protected:
    void meet(Car& car) override;
};

}  // namespace car_dash
