#include "games/vehicles/car_line/car.h"

#include "core/motion/rolling.h"
#include "core/sound_manager/sound_manager.h"
#include "games/vehicles/car_line/car_line.h"

namespace car_line {

void CarLineCarController::started() {
    defpos = last = position();
    wheelJoint = object().allBelow<WheelJoint>();
    for (auto& wheel : {wh1, wh2}) wheels.push_back({wheel, wheel->object().localPosition()});
    Gravity_Modifier(1, 5, 2);
    Stop();
}

void CarLineCarController::frame() {
    if (isDriving) turnWheels(std::max(currentSpeed - 60, -speed));
    stayUpright();
    followSpeed();
    if (position().y < -8) SceneMangerCarLineGame::instance->Reset_Game();
}

// ---- Driving

void CarLineCarController::OnFrontPointerDown() {
    currentSpeed = std::trunc(get<Body>()->speed.x) * -150;
    isDriving = true;
    SoundManager::instance->PlaySFX(carsound);
}

void CarLineCarController::turnWheels(float to) {
    currentSpeed = to;
    for (auto& joint : wheelJoint) {
        joint->motorSpeed = to;
        joint->motorTorque = to == 0 ? torque / 2 : torque;
    }
}

void CarLineCarController::Stop() {
    isDriving = false;
    turnWheels(0);
}

void CarLineCarController::Reset_Car_pos() {
    Stop();
    carsound->stop();
    Gravity_Modifier(1, 5, 2);
    object().setPosition(defpos);
    object().setTurn(0);
    for (auto& wheel : wheels) {
        wheel.body->object().setLocalPosition(wheel.place);
        wheel.body->object().setLocalTurn(0);
    }
    for (auto& body : object().allBelow<Body>()) {
        body->speed = {};
        body->spin = 0;
    }
    driver->play("drive");
}

void CarLineCarController::Gravity_Modifier(float body, float rear, float front) {
    get<Body>()->gravity = body;
    wh1->gravity = rear;
    wh2->gravity = front;
}

void CarLineCarController::sink() {
    Stop();
    carsound->stop();
    Gravity_Modifier(0.5f, 0.5f, 0.5f);
    for (auto& body : object().allBelow<Body>()) body->speed *= 0.3f;
    driver->play("drive_scared");
}

void CarLineCarController::park() {
    for (auto& joint : wheelJoint) joint->setOn(false);
    for (auto& body : object().allBelow<Body>()) body->setOn(false);
    for (auto& wheel : wheels) {
        wheel.body->object().setLocalPosition(wheel.place);
        wheel.body->get<Rolling>()->setOn(true);
    }
    object().setTurn(0);
}

// ---- How it feels

/// Whatever road it is on, it does not end on its roof.
void CarLineCarController::stayUpright() {
    constexpr float steepest = 50, pull = 25;
    float lean = std::remainder(object().turn(), 360.f);
    if (std::abs(lean) < steepest) return;
    auto body = get<Body>();
    body->spin = body->spin * 0.9f - std::copysign(pull, lean);
}

void CarLineCarController::followSpeed() {
    float way = distance(position(), std::exchange(last, position())) / frameLength;
    carsound->pitch = 0.75f + std::min(way, 8.f) * 0.1f;
    bool isLow = isOnGround();
    bool raisesDust = isLow && way > 2;
    if (raisesDust != std::exchange(isDusty, raisesDust)) isDusty ? dust->play() : dust->stop();
    if (isLow && framesInAir > 18) {
        play(landSound);
        driver->play("drive_giggle");
    }
    framesInAir = isLow ? 0 : framesInAir + 1;
}

bool CarLineCarController::isOnGround() const {
    for (auto& wheel : wheels)
        for (auto& collider : collidersInCircle(wheel.body->position(), 0.45f))
            if (!collider->isTrigger && !collider->object().getAbove<CarLineCarController>()) return true;
    return false;
}

}  // namespace car_line
