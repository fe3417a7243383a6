#include "games/vehicles/car_dash/car.h"

#include <algorithm>

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/device/vibration.h"
#include "engine/touch.h"
#include "games/vehicles/car_dash/car_dash.h"

namespace car_dash {

void Car::takeWheel(const std::string& voice) {
    mood = object().child("Driver")->add<DriverMood>();
    mood->voice = voice;
    auto handle = object().add<Box>();  // larger than the car, for small fingers
    handle->size = Vec2{4.6f, 3.2f};
    handle->offset = Vec2{0, 1.6f};
    handle->isTrigger = true;
    getReady();
    playExpression(Expression::hello);
}

void Car::frame() {
    if (!body || isCarried) return;
    DrivenCar::frame();
    drive();
    if (isBoosted) rush();
    if (isHeld) drag();
    watchMotion();
}

// ---- Driving

void Car::drive() {
    constexpr float motorSpeed = 1500, maxTorque = 7, acceleration = 9, rolling = 0.4f, jerk = 6;
    if (hasArrived) {
        stopAtFriends();
        return turnWheels(0, maxTorque);
    }
    if (direction == 0) {
        torque = 0;
        return turnWheels(0, isPushedBack() ? maxTorque : rolling);
    }
    if (direction < 0 && body->speed.x > jerk) playExpression(Expression::stop);
    push = torque == 0 || push.way != direction ? Push{direction, 0} : Push{direction, push.seconds + frameLength};
    torque = std::min(maxTorque, torque + acceleration * frameLength);
    turnWheels(-motorSpeed * static_cast<float>(direction), std::max(2.f, torque));
}

/// Whoever comes flying, or fast from a booster, would be past them before the wheels have stopped it.
void Car::stopAtFriends() {
    constexpr float way = 8, braking = 11;
    float left = std::max(0.f, finish + way - position().x), fastest = std::sqrt(2 * braking * left);
    if (body->speed.x > fastest) setSpeed({fastest, body->speed.y});
}

/// Who only taps the pedal keeps what the car has gained on a hill.
bool Car::isPushedBack() const {
    constexpr float brief = 0.7f;
    return push.seconds < brief && body->speed.x * static_cast<float>(push.way) < 0;
}

void Car::boost() {
    constexpr float least = 3;
    if (std::exchange(isBoosted, true)) return;
    if (body->speed.x < least) setSpeed({least, 0});
    playExpression(Expression::ferrisWheelStunned, 2);
    after(1.4f, [this] { isBoosted = false; });
}

/// Faster and faster where it points to, and pressed onto the road.
void Car::rush() {
    constexpr float push = 30, press = 10, fastest = 17;
    if (isHeld || hasArrived || body->speed.length() > fastest) return;
    setSpeed(body->speed + turned({push, -press}, object().turn()) * frameLength);
}

void Car::arrive() {
    constexpr float least = 13;  // brings it to its friends
    hasArrived = true;
    finish = position().x;
    direction = 0;
    isHeld = false;
    if (body->speed.x < least) setSpeed({least, body->speed.y});
}

// ---- In the child's hand

void Car::pressed() {
    if (!body || !DrivingControls::instance->canPlay) return;
    finger = touchingFinger().position();
    offset = position() - finger;
    isHeld = true;
    push = {};
}

void Car::dragged() { finger = touchingFinger().position(); }

void Car::released() { isHeld = false; }

/// It hangs on the finger and leans with it, and what speed it has when it is let go throws it.
void Car::drag() {
    constexpr float pull = 6, fastest = 13, highest = 4.6f, steepest = 30, patience = 4, far = 4, high = 1;
    Vec2 way = Vec2{finger.x, std::min(finger.y, highest)} + offset - position();
    if (isCarGrounded) way.y = std::max(0.f, way.y);
    float nearTop = std::clamp(finger.y - highest + 1, 0.f, 1.f);  // there it swings, as far up as it is in view
    way.y += (std::sin(static_cast<float>(gameSeconds()) * 3.5f) - 1) * nearTop;
    Vec2 speed = way * pull;
    if (speed.length() > fastest) speed *= fastest / speed.length();
    setSpeed(speed);
    if (isCarGrounded) return;
    float lean = std::clamp(-speed.x * 4, -steepest, steepest);
    body->spin = (lean - std::remainder(object().turn(), 360.f)) * pull;
    if ((way.y > 2 || position().y > high) && sinceHeightFear > patience) {
        sinceHeightFear = 0;
        playExpression(Expression::heightFearGoingUp);
    } else if (std::abs(way.x) > far && isIdle() && sinceLaugh > patience) {
        sinceLaugh = 0;
        playExpression(Expression::laughing);
    }
}

// ---- How it feels to the driver

void Car::watchMotion() {
    constexpr float deep = -9, hard = -7.8f;
    sinceLaugh += frameLength;
    sinceHeightFear += frameLength;
    bool isThrilled = isBoosted || mood->currentExpression == Expression::ferrisWheelStunned;  // and feels nothing else
    if (!isCarGrounded) {
        fall = isHeld ? body->speed.y : std::min(fall, body->speed.y);
        if (body->speed.y < deep && !isThrilled) playExpression(Expression::heightFearGoingDown);
    } else if (float landing = std::exchange(fall, 0); landing < hard && !isThrilled) {
        playExpression(Expression::starsOnHead);
        vibrate(0.2f, 1);
    } else if (landing < hard / 2 && isIdle()) {
        playExpression(Expression::laughing);
    }
    watchSpeed();
    lookBack();
}

void Car::watchSpeed() {
    constexpr float fast = 11.2f, pause = 3;
    if (body->speed.x < fast || !isIdle() || isBoosted || sinceLaugh < pause) return;
    sinceLaugh = 0;
    playExpression(Expression::laughing);
}

/// For as long as the car drives backwards.
void Car::lookBack() {
    constexpr float fast = -4, turnedRound = 0.7f;
    bool isReversing = body->speed.x < fast && isCarGrounded;
    reversing = isReversing ? reversing + frameLength : 0;
    if (isReversing && isIdle()) {
        reversing = 0;
        playExpression(Expression::lookingBack);
    }
    if (mood->currentExpression == Expression::lookingBack) mood->setPace(reversing > turnedRound ? 0 : 1);
}

}  // namespace car_dash
