#include "colouring_studio/studio_car/studio_car.h"

#include <algorithm>

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace colouring_studio {

// ---- The car

void PlayerCar::started() {
    getReady();
    enableMotor();
}

void PlayerCar::frame() {
    DrivenCar::frame();
    direction = doDrive ? 1 : 0;
    follow();
    doDrive ? accelerate() : decelerate();
    drive();
}

void PlayerCar::follow() {
    if (followCamera) followCamera->setPosition({position().x, 0});
}

void PlayerCar::accelerate() { currentSpeed = std::clamp(currentSpeed + acceleration * frameLength, 0.f, maxSpeed); }
void PlayerCar::decelerate() { currentSpeed = std::clamp(currentSpeed - deceleration * frameLength, 0.f, maxSpeed); }

void PlayerCar::drive() {
    constexpr float torque = 3.5f;  // with 2 a car stays in a valley, with 5 it may end on its roof
    turnWheels(-currentSpeed, hasMotor ? torque : 0);
}

void PlayerCar::disableMotor() {
    hasMotor = false;
    drive();
}
void PlayerCar::enableMotor() {
    hasMotor = true;
    drive();
}

void PlayerCar::contactBegan(Collider& other) {
    if (other.object().tag == "Finish") stopCar();
}

void CentreOfWeight::started() { get<Body>()->centre = com->localPosition(); }

// ---- Who sleeps there

void SleepingGiant::contactBegan(Collider& other) {
    if (!other.object().getAbove<PlayerCar>() || wheels++ > 0 || isAwake) return;
    get<Animator>()->play("tickled");
    play(laugh, {.overlaps = true});
}

void SleepingGiant::contactEnded(Collider& other) {
    if (!other.object().getAbove<PlayerCar>() || --wheels > 0 || isAwake) return;
    get<Animator>()->play("smiling");
}

void SleepingGiant::wakeUp() {
    isAwake = true;
    get<Animator>()->play("awake");
}

void SleepingBird::contactBegan(Collider& other) {
    if (!other.object().getAbove<PlayerCar>()) return;
    get<Collider>()->setOn(false);
    get<Animator>()->play("fly");
    play(flutter, {.overlaps = true});
    moveBy(this, {5, 9}, 2.2f).ease(Ease::quadIn);
}

// ---- The game

void CarGame::initialize() {
    player = playerCharacter;
    auto car = playerCharacter->model()->body();
    carController = car->add<PlayerCar>();
    auto weight = car->add<CentreOfWeight>();
    weight->com = createObject("Weight", car);
    weight->com->setLocalPosition({0, 0.4f});
    distance = ::distance(carStartPlace->position(), carEndPlace->position());
    carController->setFollowCamera(mainCamera);
}

void CarGame::updateGame() {
    constexpr float step = 0.9f;
    float at = carController->position().x, end = carEndPlace->position().x;
    if (isPointerReleased() && carController->doDrive && at <= end) {
        hush(carSound);
        play(carBrake, {.overlaps = true, .delay = 0.5f});
        carController->stopCar();
    }
    if (isPointerOverInterface()) return;
    if (at >= previousPlace.x + step) {
        previousPlace.x = at;
        fillBar->fill = ++stepsMade / distance;
        dawn->playFrom("dawn", std::min(fillBar->fill, 1.f));
    }
    if (isPointerDown() && at < end) {
        play(carSound);
        carController->moveCar();
    }
    if (!isMorning && at >= end - 11) callMorning();
    if (!isEnd && at >= end) {
        isEnd = true;
        hush(carSound);
        onEndGameRequested();
        onGameWin();
    }
}

void CarGame::callMorning() {
    isMorning = true;
    rooster->play("hop");
    play(crow);
    for (auto& giant : findAll<SleepingGiant>()) giant->wakeUp();
}

void CarGame::onPause() { carController->disableMotor(); }

void CarGame::onResume() {
    carController->enableMotor();
    carController->stopCar();
}

}  // namespace colouring_studio
