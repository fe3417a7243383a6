#pragma once
#include "core/cars/driven_car.h"
#include "games/vehicles/car_dash/expressions.h"

namespace car_dash {

/// The child's car. It can also be picked up with a finger and thrown.
class Car : public DrivenCar {
public:
    COMPONENT(Car, DrivenCar)
    bool isHeld = false;
    bool isBoosted = false;
    bool isCarried = false;  ///< by something on the road, which moves it
    Ref<DriverMood> mood;

    /// Its wheels turn by themselves from now on.
    void takeWheel(const std::string& voice);
    void boost();
    void arrive();
    void playExpression(Expression expression, int loops = 1) { mood->playExpression(expression, loops); }

    void frame() override;
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void drive();
    void stopAtFriends();
    bool isPushedBack() const;
    void rush();
    void drag();
    void watchMotion();
    void watchSpeed();
    void lookBack();
    bool isIdle() const { return mood->currentExpression == Expression::idle; }

    bool hasArrived = false;
    float finish = 0;  ///< where it has arrived
    float torque = 0;
    struct Push {
        int way = 0;
        float seconds = 0;
    } push;  ///< the last time that it was driven
    Vec2 finger, offset;
    float fall = 0;                              ///< the fastest since it left the ground or the child's hand
    float sinceLaugh = 0, sinceHeightFear = 10;  ///< in seconds
    float reversing = 0;                         ///< for so long
};

}  // namespace car_dash
