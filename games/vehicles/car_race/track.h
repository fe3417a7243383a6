#pragma once
#include "engine/animator.h"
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

/// A cookie or a fuel can. It flies to where its kind is counted; only the child's car picks it up.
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

/// Friends beside the road. They jump from the first car on, and cheer for the child's.
class CheeringFans : public TrackItem {
public:
    COMPONENT(CheeringFans, TrackItem, cheer)
    AudioClip cheer;
    void frame() override;

protected:
    void hit(RaceCar& car) override;

private:
    std::vector<Ref<Animator>> jumping;
};

/// Stops every car, but the child's only once.
class HoleOnRoad : public TrackItem {
public:
    COMPONENT(HoleOnRoad, TrackItem, holePictures)
    std::vector<Picture> holePictures;
    void started() override;

protected:
    void hit(RaceCar& car) override;
};

}  // namespace car_race
