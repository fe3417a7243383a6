#include "games/vehicles/car_dash/car.h"

#include <algorithm>

#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/device/vibration.h"
#include "engine/touch.h"
#include "games/vehicles/car_dash/car_dash.h"

namespace car_dash {

void Car::readyCarToPlay(const std::string& voice) {
    mood = object().child("Driver")->add<DriverMood>();
    mood->voice = voice;
    auto handle = object().add<Box>();  // larger than the car, for small fingers
    handle->size = Vec2{4.6f, 3.2f};
    handle->offset = Vec2{0, 1.6f};
    handle->isTrigger = true;
    getReady();
    playExpression(Expression::HELLO);
}

void Car::frame() {
    if (!body || isCarried) return;
    DrivenCar::frame();
    drive();
    if (isCarDragging) drag();
    showRotor();
    watchMotion();
}

// ---- Driving

void Car::drive() {
    constexpr float motorSpeed = 1500, maxTorque = 7, acceleration = 9, rolling = 0.4f, jerk = 6;
    if (hasArrived) return turnWheels(0, maxTorque);
    if (direction < 0 && body->speed.x > jerk) playExpression(Expression::STOP);
    torque = direction == 0 ? 0 : std::min(maxTorque, torque + acceleration * frameLength);
    turnWheels(-motorSpeed * static_cast<float>(direction), direction == 0 ? rolling : std::max(2.f, torque));
}

void Car::boost() {
    constexpr float least = 11;
    if (std::exchange(isBoostedRecent, true)) return;
    setSpeed({std::max(body->speed.x, least), body->speed.y});
    playExpression(Expression::FERRIS_WHEEL_STUNNED, 2);
    after(1.4f, [this] { isBoostedRecent = false; });
}

void Car::onVictoryPointReach() {
    hasArrived = true;
    direction = 0;
    isCarDragging = isLifted = false;
    playExpression(Expression::FERRIS_WHEEL_STUNNED, 3);
}

// ---- In the child's hand

void Car::pressed() {
    if (!body || !DrivingControls::instance->canPlay) return;
    constexpr Vec2 belly{0, 1.2f};
    finger = touchingFinger().position();
    offset = isCarried ? -belly : position() - finger;  // in a ring it may stand on its head
    isCarDragging = true;
}

void Car::dragged() { finger = touchingFinger().position(); }

void Car::released() {
    constexpr float justNow = 0.3f;  // its springs swing
    isLifted = false;
    if (std::exchange(isCarDragging, false) && isOnlyTapped() && sinceGround < justNow && !isCarried) hop();
}

/// With all its wagons.
void Car::hop() {
    constexpr float ahead = 8, up = 9;
    setSpeed({std::max(body->speed.x, ahead), up});
    play(AudioClip("boing"), {.overlaps = true});
    playExpression(Expression::LAUGHING);
}

void Car::lead(float way) {
    constexpr float pull = 4, fastest = 10.5f;
    setSpeed({std::clamp(way * pull, -fastest, fastest), body->speed.y});
}

/// On the road it comes along. Higher up it hangs on the finger and leans with it, and is thrown when that lets go.
void Car::drag() {
    constexpr float pull = 6, fastest = 13, highest = 4.6f, steepest = 30, patience = 4, far = 4, lift = 1.2f;
    Vec2 way = Vec2{finger.x, std::min(finger.y, highest)} + offset - position();
    isLifted = way.y > lift || (isLifted && !isCarGrounded);
    if (!isLifted) return lead(way.x);
    Vec2 speed = way * pull;
    if (speed.length() > fastest) speed *= fastest / speed.length();
    setSpeed(speed);
    if (isCarGrounded) return;
    float lean = std::clamp(-speed.x * 4, -steepest, steepest);
    body->spin = (lean - std::remainder(object().turn(), 360.f)) * pull;
    if (way.y > 2 && sinceHeightFear > patience) {
        sinceHeightFear = 0;
        playExpression(Expression::HEIGHT_FEAR_GOING_UP);
    } else if (std::abs(way.x) > far && isIdle() && sinceLaugh > patience) {
        sinceLaugh = 0;
        playExpression(Expression::LAUGHING);
    }
}

/// So everybody sees who makes it fly.
void Car::showRotor() {
    constexpr float appearing = 0.25f;
    bool isFlying = isLifted && !isCarGrounded;
    if (isFlying == static_cast<bool>(rotor)) return;
    if (!isFlying) return std::exchange(rotor, nullptr)->destroy();
    rotor = copy(SceneManagerCarDash::instance->rotor, &object());
    rotor->setLocalScale(0);
    scaleTo(rotor, 1, appearing).ease(Ease::backOut);
}

// ---- How it feels to the driver

void Car::watchMotion() {
    constexpr float deep = -9, hard = -7.8f;
    sinceLaugh += frameLength;
    sinceHeightFear += frameLength;
    sinceGround = isCarGrounded ? 0 : sinceGround + frameLength;
    if (!isCarGrounded) {
        fall = std::min(fall, body->speed.y);
        if (fall < deep && !isBoostedRecent) playExpression(Expression::HEIGHT_FEAR_GOING_DOWN);
    } else if (float landing = std::exchange(fall, 0); landing < hard) {
        playExpression(Expression::STARS_ON_HEAD);
        vibrate(0.2f, 1);
    } else if (landing < hard / 2 && isIdle()) {
        playExpression(Expression::LAUGHING);
    }
    watchSpeed();
    lookBack();
}

void Car::watchSpeed() {
    constexpr float fast = 11.2f, pause = 3;
    if (body->speed.x < fast || !isIdle() || isBoostedRecent || sinceLaugh < pause) return;
    sinceLaugh = 0;
    playExpression(Expression::LAUGHING);
}

/// For as long as the car drives backwards.
void Car::lookBack() {
    constexpr float fast = -4, turnedRound = 0.7f;
    bool isReversing = body->speed.x < fast && isCarGrounded;
    reversing = isReversing ? reversing + frameLength : 0;
    if (isReversing && isIdle()) {
        reversing = 0;
        playExpression(Expression::LOOKING_BACK);
    }
    if (mood->currentExpression == Expression::LOOKING_BACK) mood->setAnimatorSpeed(reversing > turnedRound ? 0 : 1);
}

}  // namespace car_dash
