#include "games/vehicles/car_dash/car.h"

#include <algorithm>
#include <cmath>

#include "core/motion/rolling.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "games/vehicles/car_dash/car_dash.h"

namespace car_dash {

void CarControllerHillClimbing::ReadyCarToPlay() {
    driver = object().child("Driver")->get<Animator>();
    auto hull = object().add<Box>();
    hull->size = Vec2{3.8f, 0.9f};
    hull->offset = Vec2{0, 1.05f};
    hull->friction = 0.1f;
    auto handle = object().add<Box>();  // larger than the hull, for small fingers
    handle->size = Vec2{4.6f, 3.2f};
    handle->offset = Vec2{0, 1.6f};
    handle->isTrigger = true;
    body = object().add<Body>();
    for (auto name : {"Wheel1", "Wheel2"}) {
        auto wheel = addWheel(name);
        auto joint = object().add<WheelJoint>();
        joint->to = wheel;
        joint->stiffness = 3.5f;
        joint->damping = 0.5f;
        joints.push_back(joint);
        rest.push_back(wheel->object().localPosition());
    }
    safePlace = position();
    PlayExpression(EExpressions::HELLO);
}

Ref<Body> CarControllerHillClimbing::addWheel(const char* name) {
    constexpr float radius = 0.46f;
    auto wheel = object().child(name);
    wheel->get<Rolling>()->setOn(false);
    auto tyre = wheel->add<Circle>();
    tyre->radius = radius;
    tyre->friction = 2;
    auto turning = wheel->add<Body>();
    turning->mass = 0.3f;
    return turning;
}

void CarControllerHillClimbing::frame() {
    if (!body) return;
    IsCarGrounded = isOnGround();
    drive();
    if (IsCarDragging) drag();
    stayUpright();
    watchMotion();
    getFree();
}

// ---- Driving

void CarControllerHillClimbing::drive() {
    constexpr float motorSpeed = 1500, maxTorque = 7, acceleration = 9, rolling = 0.4f;
    torque = direction == 0 ? 0 : std::min(maxTorque, torque + acceleration * frameLength);
    for (auto& joint : joints) {
        joint->motorSpeed = -motorSpeed * static_cast<float>(direction);
        joint->motorTorque = direction == 0 ? rolling : std::max(2.f, torque);
    }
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

// ---- Never stuck for good

/// In the air it levels out, and on its roof it rolls back onto its wheels.
void CarControllerHillClimbing::stayUpright() {
    constexpr float steepest = 50, pull = 25, balance = 2.5f;
    float lean = std::remainder(object().turn(), 360.f);
    if (std::abs(lean) > steepest)
        body->spin = body->spin * 0.9f - std::copysign(pull, lean);
    else if (!IsCarGrounded)
        body->spin = mix(body->spin, -lean * balance, 0.1f);
}

void CarControllerHillClimbing::getFree() {
    constexpr float patience = 2, little = 0.4f, abyss = -12;
    if (position().y < abyss) return place(safePlace + Vec2{0, 2});
    if (IsCarGrounded && std::abs(std::remainder(object().turn(), 360.f)) < 20) safePlace = position();
    if (direction == 0 || IsCarDragging || std::abs(position().x - stuckAt) > little) {
        stuckAt = position().x;
        stuckSince = 0;
    } else if ((stuckSince += frameLength) > patience) {
        stuckSince = 0;
        place(position() + Vec2{0, 0.6f});
        setSpeed({4.f * static_cast<float>(direction), 6});
    }
}

void CarControllerHillClimbing::place(Vec2 where) {
    object().setPosition(where);
    object().setTurn(0);
    for (size_t i = 0; i < joints.size(); i++) joints[i]->to->object().setLocalPosition(rest[i]);
    setSpeed({});
    body->spin = 0;
}

void CarControllerHillClimbing::setSpeed(Vec2 speed) {
    body->speed = speed;
    for (auto& joint : joints) joint->to->speed = speed;
}

bool CarControllerHillClimbing::isOnGround() const {
    constexpr float reach = 0.48f;
    return std::ranges::any_of(joints, [&](auto& joint) {
        return std::ranges::any_of(
            collidersInCircle(joint->to->position(), reach * joint->to->object().scale().y),
            [](auto& one) { return !one->isTrigger && !one->object().template getAbove<CarControllerHillClimbing>(); });
    });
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
