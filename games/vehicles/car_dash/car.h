#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/joint.h"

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

/// The child's car: a body on two driven wheels. It can also be picked up with a finger and thrown. It never lies on its roof
/// for long, and gets free by itself where it is stuck.
class CarControllerHillClimbing : public Component {
public:
    COMPONENT(CarControllerHillClimbing, Component)
    bool IsCarDragging = false;
    bool IsCarGrounded = false;
    bool isBoostedRecent = false;
    int direction = 0;  ///< of the arrow that is held: 1 to the right, -1 to the left, 0 for none
    Ref<Body> body;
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
    Ref<Body> addWheel(const char* name);
    void drive();
    void drag();
    void stayUpright();
    void watchMotion();
    void getFree();
    void place(Vec2 where);
    void setSpeed(Vec2 speed);
    bool isOnGround() const;

    std::vector<Ref<WheelJoint>> joints;
    std::vector<Vec2> rest;  ///< of the wheels, on the car
    float torque = 0;
    Vec2 finger, offset;
    Vec2 safePlace;  ///< where it stood last
    float stuckSince = 0, stuckAt = 0;
    float fall = 0;  ///< the fastest since it left the ground
};

}  // namespace car_dash
