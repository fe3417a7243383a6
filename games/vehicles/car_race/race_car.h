#pragma once
#include "engine/animator.h"
#include "engine/picture.h"

namespace car_race {

constexpr float near = 5.5f;  ///< from the middle of one car to that of another

/// A car of the race: the child's own, which the race moves, or one that drives by itself.
class RaceCar : public Component {
public:
    COMPONENT(RaceCar, Component)
    Picture portrait;  ///< its driver
    Ref<Animator> driver;
    bool isAiCar = false;
    bool isAiCarCompleted = false;  ///< has crossed the finish
    float aiCarSpeed = 0;
    int laneNo = 2;  ///< 1 is the back one
    bool isGiant = false;
    bool isFloating = false;
    bool isHigh = false;  ///< in its last leap

    void created() override;
    void frame() override;
    void pressed() override;
    void startDriving();

    /// Another car is right ahead in its lane.
    bool isBlocked(float within = near) const;
    /// No car is beside it in the other lane.
    bool canChangeLane() const;
    /// Calls back when it is there.
    void changeLane(std::function<void()> then = {});
    /// There is no room: it only touches the other lane.
    void bump(std::function<void()> then);
    /// Flies through the air for a moment.
    void leap();
    /// Higher and farther than ever, twice head over heels.
    void leapThroughFinish();
    /// Flies below these balloons, of a template, as high as the finger says.
    void floatAlong(Ref<Object> balloons);
    /// A giant for a while: the others jump out of its way.
    void grow();
    /// Runs into something that stops it.
    void stumble();

private:
    void choosePlace();
    void beTreated();
    void fly();
    Tween leap(float seconds, float high, float turns);
    int overtakings = 0;
    float ownPlace = 0;  ///< ahead of the child's car
    int leaps = 0;
};

}  // namespace car_race
