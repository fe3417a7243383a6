#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/collider.h"

namespace car_dash {

class Car;

/// Something on the road that answers when the car comes.
class RoadSide : public Component {
public:
    COMPONENT(RoadSide, Component)
    void contactBegan(Collider& other) override;

protected:
    virtual void meet(Car& car) = 0;
};

class Star : public RoadSide {
public:
    COMPONENT(Star, RoadSide, audio)
    AudioClip audio;

protected:
    void meet(Car& car) override;
};

class GiftBox : public RoadSide {
public:
    COMPONENT(GiftBox, RoadSide)

protected:
    void meet(Car& car) override;
};

/// Flies off when the car hits it.
class LooseThing : public RoadSide {
public:
    COMPONENT(LooseThing, RoadSide)

protected:
    void meet(Car& car) override;
};

class Puddle : public RoadSide {
public:
    COMPONENT(Puddle, RoadSide)

protected:
    void meet(Car& car) override;
};

/// Shakes whoever drives over it.
class BumpyStone : public RoadSide {
public:
    COMPONENT(BumpyStone, RoadSide)

protected:
    void meet(Car& car) override;
};

class Booster : public RoadSide {
public:
    COMPONENT(Booster, RoadSide)

protected:
    void meet(Car& car) override;
};

/// A switch in the road: it opens one way and closes another.
class RoadSwitch : public RoadSide {
public:
    COMPONENT(RoadSwitch, RoadSide, colliderOn, colliderOff, animatorOn, animatorOff)
    Ref<Collider> colliderOn, colliderOff;
    Ref<Animator> animatorOn, animatorOff;

protected:
    void meet(Car& car) override;
};

/// Posts that bar the road. Who came past their switch through the air waits a little, and they let it through.
class RoadPosts : public RoadSide {
public:
    COMPONENT(RoadPosts, RoadSide)

protected:
    void meet(Car& car) override;
};

/// A ring that takes the car round on its inner side. The switch before it sets it going for one round, so it lets through who
/// comes back; and it never takes a car out of the child's hand.
class RollerCoaster : public RoadSide {
public:
    COMPONENT(RollerCoaster, RoadSide, radius)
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

/// Somebody beside the road who cheers when the car comes by.
class Friend : public RoadSide {
public:
    COMPONENT(Friend, RoadSide, cheer)
    AudioClip cheer;
    void pressed() override;

protected:
    void meet(Car&) override { pressed(); }
};

class Finish : public RoadSide {
public:
    COMPONENT(Finish, RoadSide)

protected:
    void meet(Car& car) override;
};

}  // namespace car_dash
