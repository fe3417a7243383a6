#include "games/vehicles/car_dash/car.h"

#include <algorithm>

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "games/vehicles/car_dash/car_dash.h"

namespace car_dash {

void CarControllerHillClimbing::ReadyCarToPlay() {
    driver = object().child("Driver")->get<Animator>();
    auto handle = object().add<Box>();  // larger than the car, for small fingers
    handle->size = Vec2{4.6f, 3.2f};
    handle->offset = Vec2{0, 1.6f};
    handle->isTrigger = true;
    getReady();
    PlayExpression(EExpressions::HELLO);
}

void CarControllerHillClimbing::frame() {
    if (!body) return;
    DrivenCar::frame();
    drive();
    if (IsCarDragging) drag();
    watchMotion();
}

// ---- Driving

void CarControllerHillClimbing::drive() {
    constexpr float motorSpeed = 1500, maxTorque = 7, acceleration = 9, rolling = 0.4f;
    torque = direction == 0 ? 0 : std::min(maxTorque, torque + acceleration * frameLength);
    turnWheels(-motorSpeed * static_cast<float>(direction), direction == 0 ? rolling : std::max(2.f, torque));
}

void CarControllerHillClimbing::boost() {
    constexpr float least = 11;
    if (std::exchange(isBoostedRecent, true)) return;
    setSpeed({std::max(body->speed.x, least), body->speed.y});
    PlayExpression(EExpressions::FERRY_WHEEL_STUNNED);
    after(1.4f, [this] { isBoostedRecent = false; });
}

void CarControllerHillClimbing::OnVictoryPointReach() {
    direction = 0;
    IsCarDragging = false;
    PlayExpression(EExpressions::LAUGHING);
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

/// It hangs on the finger, and what speed it has when it is let go throws it.
void CarControllerHillClimbing::drag() {
    constexpr float pull = 6, fastest = 13, highest = 6;
    Vec2 way = Vec2{finger.x, std::min(finger.y, highest)} + offset - position();
    if (IsCarGrounded) way.y = std::max(0.f, way.y);
    Vec2 speed = way * pull;
    if (speed.length() > fastest) speed *= fastest / speed.length();
    setSpeed(speed);
    if (!IsCarGrounded && way.y > 2) PlayExpression(EExpressions::HEIGHT_FEAR_GOING_UP);
}

// ---- How it feels to the driver

void CarControllerHillClimbing::watchMotion() {
    constexpr float deep = -9, hard = -7.8f;
    if (!IsCarGrounded) {
        fall = std::min(fall, body->speed.y);
        if (fall < deep) PlayExpression(EExpressions::HEIGHT_FEAR_GOING_DOWN);
    } else if (float landing = std::exchange(fall, 0); landing < hard) {
        PlayExpression(EExpressions::STARS_ON_HEAD);
    } else if (landing < hard / 2) {
        PlayExpression(EExpressions::LAUGHING);
    }
}

void CarControllerHillClimbing::PlayExpression(EExpressions expression) {
    static const std::vector<std::string> states{"drive_wave",   "drive_think",  "drive_giggle", "drive_hit",
                                                 "drive_scared", "drive_scared", "drive_happy",  "drive_no"};
    if (driver->state() == "drive") driver->play(states.at(static_cast<size_t>(expression)));
}

}  // namespace car_dash
