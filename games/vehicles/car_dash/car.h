#pragma once
#include "core/cars/driven_car.h"
#include "engine/animator.h"
#include "engine/audio.h"

namespace car_dash {

enum class EExpressions {
    HELLO,
    IDLE_YAWNING,
    LAUGHING,
    STARS_ON_HEAD,
    HEIGHT_FEAR_GOING_UP,
    HEIGHT_FEAR_GOING_DOWN,
    FERRY_WHEEL_STUNNED,
    STOP,
};

/// The child's car. It can also be picked up with a finger and thrown.
class CarControllerHillClimbing : public DrivenCar {
public:
    COMPONENT(CarControllerHillClimbing, DrivenCar)
    bool IsCarDragging = false;
    bool isBoostedRecent = false;
    Ref<Animator> driver;

    /// Its wheels turn by themselves from now on.
    void ReadyCarToPlay();
    void boost();
    void OnVictoryPointReach();
    void PlayExpression(EExpressions expression);

    void frame() override;
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void drive();
    void drag();
    void watchMotion();

    float torque = 0;
    Vec2 finger, offset;
    float fall = 0;  ///< the fastest since it left the ground
};

}  // namespace car_dash
