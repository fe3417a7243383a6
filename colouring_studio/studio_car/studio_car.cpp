#include "colouring_studio/studio_car/studio_car.h"

#include <algorithm>

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace colouring_studio {

// ---- The car

void CarController::started() {
    getReady();
    EnableMotor();
}

void CarController::frame() {
    DrivenCar::frame();
    direction = doDrive ? 1 : 0;
    follow();
    doDrive ? Accelerate() : Decelerate();
    Drive();
}

void CarController::follow() {
    if (followCamTransform) followCamTransform->setPosition({position().x, 0});
}

void CarController::Accelerate() { currentSpeed = std::clamp(currentSpeed + acceleration * frameLength, 0.f, maxSpeed); }
void CarController::Decelerate() { currentSpeed = std::clamp(currentSpeed - deceleration * frameLength, 0.f, maxSpeed); }

void CarController::Drive() {
    constexpr float torque = 3.5f;  // with 2 a car stays in a valley, with 5 it may end on its roof
    turnWheels(-currentSpeed, hasMotor ? torque : 0);
}

void CarController::DisableMotor() {
    hasMotor = false;
    Drive();
}
void CarController::EnableMotor() {
    hasMotor = true;
    Drive();
}

void CarController::contactBegan(Collider& other) {
    if (other.object().tag == "Finish") StopCar();
}

void CarCenterPoint::started() { get<Body>()->centre = com->localPosition(); }

// ---- Who sleeps there

void SleepingGiant::contactBegan(Collider& other) {
    if (!other.object().getAbove<CarController>() || wheels++ > 0 || isAwake) return;
    get<Animator>()->play("tickled");
    play(laugh, {.overlaps = true});
}

void SleepingGiant::contactEnded(Collider& other) {
    if (!other.object().getAbove<CarController>() || --wheels > 0 || isAwake) return;
    get<Animator>()->play("smiling");
}

void SleepingGiant::wakeUp() {
    isAwake = true;
    get<Animator>()->play("awake");
}

void SleepingBird::contactBegan(Collider& other) {
    if (!other.object().getAbove<CarController>()) return;
    get<Collider>()->setOn(false);
    get<Animator>()->play("fly");
    play(flutter, {.overlaps = true});
    moveBy(this, {5, 9}, 2.2f).ease(Ease::quadIn);
}

// ---- The game

void CarMoveManager::Initialize() {
    playerTransform = playerCharacter;
    auto car = playerCharacter->model()->body();
    carController = car->add<CarController>();
    auto weight = car->add<CarCenterPoint>();
    weight->com = createObject("Weight", car);
    weight->com->setLocalPosition({0, 0.4f});
    distance = ::distance(carStartPos->position(), carEndPos->position());
    carController->SetFollowCamera(mainCamera);
}

void CarMoveManager::UpdateGame() {
    constexpr float step = 0.9f;
    float at = carController->position().x, end = carEndPos->position().x;
    if (isPointerReleased() && carController->doDrive && at <= end) {
        hush(carSound);
        play(carBreak, {.overlaps = true, .delay = 0.5f});
        carController->StopCar();
    }
    if (isPointerOverInterface()) return;
    if (at >= previousPos.x + step) {
        previousPos.x = at;
        fillBer->fill = ++setDistance / distance;
        dawn->playFrom("dawn", std::min(fillBer->fill, 1.f));
    }
    if (isPointerDown() && at < end) {
        play(carSound);
        carController->MoveCar();
    }
    if (!isMorning && at >= end - 11) callMorning();
    if (!isEnd && at >= end) {
        isEnd = true;
        hush(carSound);
        OnEndGameRequested();
        OnGameWin();
    }
}

void CarMoveManager::callMorning() {
    isMorning = true;
    rooster->play("hop");
    play(crow);
    for (auto& giant : findAll<SleepingGiant>()) giant->wakeUp();
}

void CarMoveManager::OnPause() { carController->DisableMotor(); }

void CarMoveManager::OnResume() {
    carController->EnableMotor();
    carController->StopCar();
}

}  // namespace colouring_studio
