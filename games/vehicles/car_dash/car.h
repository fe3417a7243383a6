#pragma once
#include "core/cars/driven_car.h"
#include "games/vehicles/car_dash/expressions.h"

namespace car_dash {

/// The child's car. A finger on it leads it along the road, lifts it up and throws it; a tap lets it hop.
class Car : public DrivenCar {
public:
    COMPONENT(Car, DrivenCar)
    bool isCarDragging = false;
    bool isLifted = false;  ///< by that finger
    bool isBoostedRecent = false;
    bool isCarried = false;  ///< by something on the road, which moves it
    Ref<DriverMood> mood;

    /// Its wheels turn by themselves from now on.
    void readyCarToPlay(const std::string& voice);
    void boost();
    void onVictoryPointReach();
    void playExpression(Expression expression, int loops = 1) { mood->playExpression(expression, loops); }

    void frame() override;
    void pressed() override;
    void dragged() override;
    Vec2 fingersPlace() const { return finger; }
    void released() override;

private:
    void drive();
    void drag();
    void lead(float way);
    void hop();
    void watchMotion();
    void watchSpeed();
    void lookBack();
    bool isIdle() const { return mood->currentExpression == Expression::IDLE; }

    bool hasArrived = false;
    float torque = 0;
    void showRotor();
    Ref<Object> rotor;  ///< there while the child carries it
    Vec2 finger, offset;
    float fall = 0;                              ///< the fastest since it left the ground
    float sinceLaugh = 0, sinceHeightFear = 10;  ///< in seconds
    float sinceGround = 0;
    float reversing = 0;  ///< for so long
};

}  // namespace car_dash
