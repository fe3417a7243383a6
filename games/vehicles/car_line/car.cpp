#include "games/vehicles/car_line/car.h"

#include "core/motion/rolling.h"
#include "core/sound_manager/sound_manager.h"
#include "games/vehicles/car_line/car_line.h"

namespace car_line {

void CarLineCarController::started() {
    defpos = last = position();
    getReady();
    Gravity_Modifier(1, 5, 2);
    Stop();
}

void CarLineCarController::frame() {
    DrivenCar::frame();
    if (isDriving) turnWheels(currentSpeed = std::max(currentSpeed - 60, -speed), torque);
    followSpeed();
    if (position().y < -8) SceneMangerCarLineGame::instance->Reset_Game();
}

// ---- Driving

void CarLineCarController::OnFrontPointerDown() {
    currentSpeed = std::trunc(body->speed.x) * -150;
    isDriving = true;
    SoundManager::instance->PlaySFX(carsound);
}

void CarLineCarController::Stop() {
    isDriving = false;
    turnWheels(0, torque / 2);
}

void CarLineCarController::Reset_Car_pos() {
    Stop();
    carsound->stop();
    Gravity_Modifier(1, 5, 2);
    place(defpos);
    driver->play("drive");
}

void CarLineCarController::Gravity_Modifier(float car, float rear, float front) {
    body->gravity = car;
    joints.at(0)->to->gravity = rear;
    joints.at(1)->to->gravity = front;
}

void CarLineCarController::sink() {
    Stop();
    carsound->stop();
    Gravity_Modifier(0.5f, 0.5f, 0.5f);
    setSpeed(body->speed * 0.3f);
    driver->play("drive_scared");
}

void CarLineCarController::park() {
    place(position());
    for (auto& joint : joints) {
        joint->setOn(false);
        joint->to->setOn(false);
        joint->to->get<Rolling>()->setOn(true);
    }
    body->setOn(false);
}

// ---- How it feels

void CarLineCarController::followSpeed() {
    float way = distance(position(), std::exchange(last, position())) / frameLength;
    carsound->pitch = 0.75f + std::min(way, 8.f) * 0.1f;
    bool raisesDust = IsCarGrounded && way > 2;
    if (raisesDust != std::exchange(isDusty, raisesDust)) isDusty ? dust->play() : dust->stop();
    if (IsCarGrounded && framesInAir > 18) {
        play(landSound);
        driver->play("drive_giggle");
    }
    framesInAir = IsCarGrounded ? 0 : framesInAir + 1;
}

}  // namespace car_line
