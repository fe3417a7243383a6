#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/picture.h"
#include "games/vehicles/car_race/race_car.h"
#include "games/vehicles/on_road.h"

namespace car_race {

/// A car meets it with its belly alone, and not with all that fingers can touch.
class OnTrack : public OnRoad<RaceCar> {
public:
    void contactBegan(Collider& other) override {
        if (!other.get<RaceCar>()) OnRoad::contactBegan(other);
    }
};

/// A cookie or a fuel can. It flies to where its kind is counted; only the child's car picks it up.
class Collectable : public OnTrack {
public:
    COMPONENT(Collectable, Component, isFuel)
    bool isFuel = false;  ///< a fuel can

protected:
    void meet(RaceCar& car) override;
};

/// The child's car knocks it far away.
class RoadBox : public OnTrack {
public:
    COMPONENT(RoadBox, Component)

protected:
    void meet(RaceCar& car) override;
};

/// Friends beside the road. They jump from the first car on, and cheer for the child's.
class CheeringFans : public OnTrack {
public:
    COMPONENT(CheeringFans, Component, cheer)
    AudioClip cheer;
    void frame() override;

protected:
    void meet(RaceCar& car) override;

private:
    std::vector<Ref<Animator>> jumping;
};

/// Stops every car, but the child's only once.
class HoleOnRoad : public OnTrack {
public:
    COMPONENT(HoleOnRoad, Component, holePictures)
    std::vector<Picture> holePictures;
    void started() override;

protected:
    void meet(RaceCar& car) override;
};

}  // namespace car_race
