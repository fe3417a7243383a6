/*
 * Turns a car into a hull and two wheels with bodies of their own, held by motorised joints, and
 * keeps it from getting stuck. `getReady` has to run once before the car is driven or placed;
 * until then `frame` does nothing. Each frame first finds out whether a wheel touches ground,
 * because righting the car and remembering a safe place both depend on it.
 */
#include "core/cars/driven_car.h"

#include <algorithm>
#include <cmath>

#include "core/motion/rolling.h"
#include "engine/collider.h"

void DrivenCar::getReady() {
    auto box = object().add<Box>();
    box->size = hull;
    box->offset = Vec2{0, hullHeight};
    box->friction = 0.1f;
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
}

Ref<Body> DrivenCar::addWheel(const char* name) {
    auto wheel = object().child(name);
    auto rolling = wheel->get<Rolling>();
    // The wheel's body turns it from now on, so `Rolling` stops; its radius still shapes the tyre.
    rolling->setOn(false);
    auto tyre = wheel->add<Circle>();
    tyre->radius = rolling->radius;
    tyre->friction = 2;
    auto turning = wheel->add<Body>();
    turning->mass = 0.3f;
    return turning;
}

void DrivenCar::turnWheels(float speed, float torque) {
    for (auto& joint : joints) {
        joint->motorSpeed = speed / joint->to->object().localScale().y;  // larger wheels would make a car faster
        joint->motorTorque = torque;
    }
}

void DrivenCar::setSpeed(Vec2 speed) {
    body->speed = speed;
    for (auto& joint : joints) joint->to->speed = speed;
}

void DrivenCar::place(Vec2 where, float turn, Vec2 speed) {
    object().setPosition(where);
    object().setTurn(turn);
    for (size_t i = 0; i < joints.size(); i++) {
        // The wheels are separate bodies: without this they would keep the offset and spin they
        // had before the move.
        joints[i]->to->object().setLocalPosition(rest[i]);
        joints[i]->to->spin = 0;
    }
    setSpeed(speed);
    body->spin = 0;
}

void DrivenCar::frame() {
    if (!body) return;
    isCarGrounded = isOnGround();
    stayUpright();
    getFree();
}

bool DrivenCar::isOnGround() const {
    constexpr float gap = 0.02f;
    return std::ranges::any_of(joints, [&](auto& joint) {
        auto& wheel = joint->to->object();
        // Reaches slightly beyond the tyre, so that a wheel just resting on something counts.
        // Triggers, bodies that do not meet others and the car's own colliders are left out.
        float reach = (*wheel.template get<Circle>()->radius + gap) * wheel.scale().y;
        return std::ranges::any_of(collidersInCircle(wheel.position(), reach), [](auto& one) {
            auto loose = one->template get<Body>();
            bool isPassed = loose && !loose->meetsBodies;
            return !one->isTrigger && !isPassed && !one->object().template getAbove<DrivenCar>();
        });
    });
}

void DrivenCar::stayUpright() {
    constexpr float steepest = 50, pull = 25, balance = 2.5f;
    // Brings the turn into -180 to 180, so 350 degrees is a lean of -10 and the car rights itself
    // the short way.
    float lean = std::remainder(object().turn(), 360.f);
    if (std::abs(lean) > steepest)
        body->spin = body->spin * 0.9f - std::copysign(pull, lean);
    else if (!isCarGrounded)
        body->spin = mix(body->spin, -lean * balance, 0.1f);
}

void DrivenCar::getFree() {
    constexpr float patience = 2, little = 0.4f, abyss = -12;
    if (position().y < abyss) return place(safePlace + Vec2{0, 2});
    if (isCarGrounded && std::abs(std::remainder(object().turn(), 360.f)) < 20) safePlace = position();
    if (std::abs(position().x - stuckAt) > little) {
        stuckAt = position().x;
        stuckSince = 0;
    } else if (direction != 0 && (stuckSince += frameLength) > patience) {
        stuckSince = 0;
        place(position() + Vec2{0, 0.6f});
        // After `place`, which sets the speed to zero.
        setSpeed({4.f * static_cast<float>(direction), 6});
    }
}
