#pragma once
#include "engine/audio.h"
#include "engine/game.h"
#include "engine/picture.h"

namespace car_race {

/// Something on the road that a car drives into.
class TrackItem : public Component {
public:
    COMPONENT(TrackItem, Component)
    void contactBegan(Collider& other) override;

protected:
    virtual void hit(class RaceCar& car) = 0;
    /// Nobody drives into it any more.
    void leaveRoad();
};

/// A cookie, which flies to where they are counted, or a fuel can, which the car takes in. Only the child's car picks it up.
class Collectable : public TrackItem {
public:
    COMPONENT(Collectable, TrackItem, isFuel)
    bool isFuel = false;  ///< a fuel can

protected:
    void hit(RaceCar& car) override;
};

/// The child's car knocks it far away.
class RoadBox : public TrackItem {
public:
    COMPONENT(RoadBox, TrackItem)

protected:
    void hit(RaceCar& car) override;
};

/// A hungry friend beside the road gets a cookie from the tower of the child's car and comes along. The car leaps for joy.
class CheeringFans : public TrackItem {
public:
    COMPONENT(CheeringFans, TrackItem, cheer)
    AudioClip cheer;

protected:
    void hit(RaceCar& car) override;
};

/// A stair of cookies. The child's car takes off from it, through the finish.
class CookieRamp : public TrackItem {
public:
    COMPONENT(CookieRamp, TrackItem)

protected:
    void hit(RaceCar& car) override;
};

/// Balloons that carry the child's car for a while.
class Lift : public TrackItem {
public:
    COMPONENT(Lift, TrackItem, balloons)
    Ref<Object> balloons;  ///< a template

protected:
    void hit(RaceCar& car) override;
};

/// A cookie that makes the child's car a giant.
class GiantCookie : public TrackItem {
public:
    COMPONENT(GiantCookie, TrackItem)

protected:
    void hit(RaceCar& car) override;
};

/// Stops every car, but the child's only once.
class HoleOnRoad : public TrackItem {
public:
    COMPONENT(HoleOnRoad, TrackItem, holeImages)
    std::vector<Picture> holeImages;
    void started() override;

protected:
    void hit(RaceCar& car) override;
};

}  // namespace car_race
