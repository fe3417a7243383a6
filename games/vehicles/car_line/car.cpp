#include "games/vehicles/car_line/car.h"

#include "core/motion/rolling.h"
#include "core/scene_components/taps.h"
#include "core/sound_manager/sound_manager.h"
#include "games/vehicles/car_line/car_line.h"

namespace car_line {

void Car::started() {
    startPlace = last = position();
    object().getBelow<PlayfulFigure>()->myAnim = driver;
    getReady();
    goBack();
}

void Car::frame() {
    DrivenCar::frame();
    if (isDriving) turnWheels(currentSpeed = std::max(currentSpeed - 60, -speed), torque);
    followSpeed();
    if (position().y < -8) CarLineGame::instance->resetGame();
}

// ---- Driving

void Car::startDriving() {
    currentSpeed = std::trunc(body->speed.x) * -150;
    isDriving = true;
    SoundManager::instance->playOn(carSound);
}

void Car::stop() {
    isDriving = false;
    turnWheels(0, torque / 2);
}

void Car::goBack() {
    stop();
    carSound->stop();
    setGravity(1, 5, 2);
    place(startPlace);
    driver->play("drive");
}

void Car::setGravity(float car, float rear, float front) {
    body->gravity = car;
    joints.at(0)->to->gravity = rear;
    joints.at(1)->to->gravity = front;
}

void Car::sink() {
    stop();
    carSound->stop();
    setGravity(0.5f, 0.5f, 0.5f);
    setSpeed(body->speed * 0.3f);
    driver->play("drive_scared");
}

void Car::park() {
    place(position());
    for (auto& joint : joints) {
        joint->setOn(false);
        joint->to->setOn(false);
        joint->to->get<Rolling>()->setOn(true);
    }
    body->setOn(false);
}

// ---- How it feels

void Car::followSpeed() {
    float way = distance(position(), std::exchange(last, position())) / frameLength;
    carSound->pitch = 0.75f + std::min(way, 8.f) * 0.1f;
    bool raisesDust = isCarGrounded && way > 2;
    if (raisesDust != std::exchange(isDusty, raisesDust)) isDusty ? dust->play() : dust->stop();
    if (isCarGrounded && framesInAir > 18) {
        play(landSound);
        driver->play("drive_giggle");
    }
    framesInAir = isCarGrounded ? 0 : framesInAir + 1;
}

}  // namespace car_line
