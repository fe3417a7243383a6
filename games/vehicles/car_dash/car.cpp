#include "games/vehicles/car_dash/car.h"

#include <algorithm>

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/device/vibration.h"
#include "engine/touch.h"
#include "games/vehicles/car_dash/car_dash.h"

namespace car_dash {

void CarControllerHillClimbing::ReadyCarToPlay(const std::string& voice) {
    ExpnHandler = object().child("Driver")->add<ExpressionHandler>();
    ExpnHandler->voice = voice;
    auto handle = object().add<Box>();  // larger than the car, for small fingers
    handle->size = Vec2{4.6f, 3.2f};
    handle->offset = Vec2{0, 1.6f};
    handle->isTrigger = true;
    getReady();
    PlayExpression(EExpressions::HELLO);
}

void CarControllerHillClimbing::frame() {
    if (!body || isCarried) return;
    DrivenCar::frame();
    drive();
    if (IsCarDragging) drag();
    watchMotion();
}

// ---- Driving

void CarControllerHillClimbing::drive() {
    constexpr float motorSpeed = 1500, maxTorque = 7, acceleration = 9, rolling = 0.4f, jerk = 6;
    if (hasArrived) return turnWheels(0, maxTorque);
    if (direction < 0 && body->speed.x > jerk) PlayExpression(EExpressions::STOP);
    torque = direction == 0 ? 0 : std::min(maxTorque, torque + acceleration * frameLength);
    turnWheels(-motorSpeed * static_cast<float>(direction), direction == 0 ? rolling : std::max(2.f, torque));
}

void CarControllerHillClimbing::boost() {
    constexpr float least = 11;
    if (std::exchange(isBoostedRecent, true)) return;
    setSpeed({std::max(body->speed.x, least), body->speed.y});
    PlayExpression(EExpressions::FERRY_WHEEL_STUNNED, 2);
    after(1.4f, [this] { isBoostedRecent = false; });
}

void CarControllerHillClimbing::OnVictoryPointReach() {
    hasArrived = true;
    direction = 0;
    IsCarDragging = false;
    PlayExpression(EExpressions::FERRY_WHEEL_STUNNED, 3);
}

// ---- In the child's hand

void CarControllerHillClimbing::pressed() {
    if (!body || !HillClimbingController::instance->canPlay) return;
    finger = touchingFinger().position();
    offset = position() - finger;
    IsCarDragging = true;
}

void CarControllerHillClimbing::dragged() { finger = touchingFinger().position(); }

void CarControllerHillClimbing::released() { IsCarDragging = false; }

/// It hangs on the finger and leans with it, and what speed it has when it is let go throws it.
void CarControllerHillClimbing::drag() {
    constexpr float pull = 6, fastest = 13, highest = 4.6f, steepest = 30, patience = 4, far = 4;
    Vec2 way = Vec2{finger.x, std::min(finger.y, highest)} + offset - position();
    if (IsCarGrounded) way.y = std::max(0.f, way.y);
    Vec2 speed = way * pull;
    if (speed.length() > fastest) speed *= fastest / speed.length();
    setSpeed(speed);
    if (IsCarGrounded) return;
    float lean = std::clamp(-speed.x * 4, -steepest, steepest);
    body->spin = (lean - std::remainder(object().turn(), 360.f)) * pull;
    if (way.y > 2 && sinceHeightFear > patience) {
        sinceHeightFear = 0;
        PlayExpression(EExpressions::HEIGHT_FEAR_GOING_UP);
    } else if (std::abs(way.x) > far && isIdle() && sinceLaugh > patience) {
        sinceLaugh = 0;
        PlayExpression(EExpressions::LAUGHING);
    }
}

// ---- How it feels to the driver

void CarControllerHillClimbing::watchMotion() {
    constexpr float deep = -9, hard = -7.8f;
    sinceLaugh += frameLength;
    sinceHeightFear += frameLength;
    if (!IsCarGrounded) {
        fall = std::min(fall, body->speed.y);
        if (fall < deep && !isBoostedRecent) PlayExpression(EExpressions::HEIGHT_FEAR_GOING_DOWN);
    } else if (float landing = std::exchange(fall, 0); landing < hard) {
        PlayExpression(EExpressions::STARS_ON_HEAD);
        vibrate(0.2f, 1);
    } else if (landing < hard / 2 && isIdle()) {
        PlayExpression(EExpressions::LAUGHING);
    }
    watchSpeed();
    lookBack();
}

void CarControllerHillClimbing::watchSpeed() {
    constexpr float fast = 11.2f, pause = 3;
    if (body->speed.x < fast || !isIdle() || isBoostedRecent || sinceLaugh < pause) return;
    sinceLaugh = 0;
    PlayExpression(EExpressions::LAUGHING);
}

/// For as long as the car drives backwards.
void CarControllerHillClimbing::lookBack() {
    constexpr float fast = -4, turnedRound = 0.7f;
    bool isReversing = body->speed.x < fast && IsCarGrounded;
    reversing = isReversing ? reversing + frameLength : 0;
    if (isReversing && isIdle()) {
        reversing = 0;
        PlayExpression(EExpressions::LOOKING_BACK);
    }
    if (ExpnHandler->CurrentExpression == EExpressions::LOOKING_BACK)
        ExpnHandler->SetAnimatorSpeed(reversing > turnedRound ? 0 : 1);
}

}  // namespace car_dash
