#pragma once
#include "engine/animator.h"
#include "engine/picture.h"

namespace car_race {

/// A car of the race: the child's own, which the race moves, or one that drives by itself.
class RaceCar : public Component {
public:
    COMPONENT(RaceCar, Component)
    Picture portrait;  ///< its driver
    Ref<Animator> driver;
    bool drivesItself = false;
    bool hasArrived = false;  ///< has crossed the finish
    float speed = 0;
    int lane = 2;  ///< 1 is the back one

    void created() override;
    void frame() override;
    void pressed() override;
    void startDriving();

    /// Another car is right ahead in its lane.
    bool isBlocked() const;
    /// No car is beside it in the other lane.
    bool canChangeLane() const;
    /// Calls back when it is there.
    void changeLane(std::function<void()> then = {});
    /// There is no room: it only touches the other lane.
    void bump(std::function<void()> then);
    /// Runs into something that stops it.
    void stumble();

private:
    float topSpeed = 0;
};

}  // namespace car_race
