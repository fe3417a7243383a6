#pragma once
#include "core/scene_components/taps.h"
#include "engine/animator.h"
#include "engine/audio.h"

namespace car_colouring {

/// A sleeping cow. No road leads over her.
class Cow : public SceneTap {
public:
    COMPONENT(Cow, SceneTap)
    void wake();

protected:
    void answer() override { wake(); }
};

/// Where a road may end.
class CarGarage : public Component {
public:
    COMPONENT(CarGarage, Component)
};

/// It waits beside the road for the car.
class CarColouringStar : public Component {
public:
    COMPONENT(CarColouringStar, Component)
    void started() override;
    void contactBegan(Collider& other) override;
};

/// A place with cows, stars and a garage, and a way through it that the hand can show.
class Course : public Component {
public:
    COMPONENT(Course, Component, garage, way)
    Ref<Object> garage, way;
    float width = 1;  ///< as many times as on a tablet
    /// Takes all of a longer screen, with larger cows and a larger garage.
    void fillView();
};

/// The child draws a road from the car to the garage, and the car drives along it. A road that ends anywhere else rolls up again.
class DrawnRoad : public Component {
public:
    COMPONENT(DrawnRoad, Component)
    std::vector<Vec2> path;
    bool isCutShort = false;  ///< the road has met a cow, and grows no more
    bool leadsHome = false;   ///< it has reached the garage

    void pressed() override;
    void dragged() override;
    void released() override;
    /// Stands still, with no road.
    void standStill();

private:
    Routine driveHome();
    Routine rollUp();
    void growTo(Vec2 finger);
    void turnTowards(Vec2 way);
    void showLine() const;
    /// There is none any more, and the car stands level.
    void endRoad();
    bool isBusy = false;
};

}  // namespace car_colouring
