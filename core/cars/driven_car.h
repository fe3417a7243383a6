#pragma once
#include "engine/joint.h"

/// A car of this folder that drives on its own two wheels, for example over the pieces of `core/cars/road`, each 12 long. In the
/// air it levels out, on its roof it rolls back onto its wheels, and what stops it, it hops over. Games derive theirs from it.
class DrivenCar : public Component {
public:
    COMPONENT(DrivenCar, Component, hull, hullHeight)
    Vec2 hull{3.8f, 0.9f};     ///< what bumps into things; the wheels stand below it
    float hullHeight = 1.05f;  ///< of its middle
    int direction = 0;         ///< where it wants to go: 1 to the right, -1 to the left, 0 nowhere
    bool isCarGrounded = false;
    Ref<Body> body;                       ///< none before `getReady`
    std::vector<Ref<WheelJoint>> joints;  ///< of the rear wheel and the front wheel

    /// From now on it is as heavy as a car, and its wheels turn by themselves.
    void getReady();
    /// In degrees a second, less than 0 to drive to the right.
    void turnWheels(float speed, float torque);
    /// Of the whole car.
    void setSpeed(Vec2 speed);
    /// At rest and level, or on its way and turned by so many degrees.
    void place(Vec2 where, float turn = 0, Vec2 speed = {});

    void frame() override;

private:
    Ref<Body> addWheel(const char* name);
    bool isOnGround() const;
    void stayUpright();
    void getFree();

    std::vector<Vec2> rest;             ///< of the wheels, on the car
    Vec2 safePlace;                     ///< where it stood last
    float stuckSince = 0, stuckAt = 0;  ///< the seconds of driving in vain, in one go or in several
};
