#include "games/vehicles/car_dash/car_dash.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace car_dash {

namespace {
constexpr float road = -2.9f, carSize = 1.05f;
}  // namespace

// ---- Which car, and where

void SceneManagerCarDash::started() {
    beginGame();
    letEachFingerHold();
    if (std::exchange(CarHandOver::isLoadingFromCardecoration, false)) OnEnterGameFromCarDecoration();
}

void SceneManagerCarDash::OnEnterGameFromCarDecoration() {
    garages->skip(CarHandOver::selectedCarId, CarHandOver::selectedGarageId);
    currentCar = garages->selectedCar;
    currentCar->setPosition({0, road});
    currentCar->setTurn(0);
    ReadyLevel(CarHandOver::selectedGarageId);
    run(rollOut());
}

void SceneManagerCarDash::OnCarSelect() {
    currentCar = garages->selectedCar;
    ReadyLevel(garages->selectedGarageId);
    run(rollOut());
}

void SceneManagerCarDash::ReadyLevel(int garageId) {
    int each = static_cast<int>(levels.size() / garages->allGarages.size());
    levels.at(garageId * each + randomInt(0, each))->show();
}

Routine SceneManagerCarDash::rollOut() {
    scaleTo(currentCar, carSize, 0.5f);
    co_await move(currentCar, {0, road}, 0.5f).ease(Ease::bounceOut);
    copyAt(objectTemplate("core/effects/puff"), currentCar->child("Pipe")->position());
    play(carStartSound);
    play(randomOf(carHornSounds), {.overlaps = true, .delay = 0.6f});
    levelCanvas->show();
}

void SceneManagerCarDash::OnGameEnd() {
    circleMaskForGameEndTransition->setPosition(currentCar->position() + Vec2{0, 1.4f});
    GameOver();
}

// ---- Driving

void HillClimbingController::started() {
    carController = SceneManagerCarDash::instance->currentCar->add<CarControllerHillClimbing>();
    carController->ReadyCarToPlay();
    canPlay = true;
    hint->show();
}

void HillClimbingController::frame() {
    if (!carController) return;
    if (canPlay) CarInput();
    follow();
}

void HillClimbingController::CarInput() {
    constexpr float patience = 8;
    bool left = _leftArrowButton->IsPressed, right = _rightArrowButton->IsPressed;
    carController->direction = carController->isBoostedRecent || carController->IsCarDragging ? 0 : right ? 1 : left ? -1 : 0;
    if (left || right)
        play(_carAccelerating, {.loops = true});
    else
        hush(_carAccelerating);
    if (left || right || carController->IsCarDragging) {
        noInputTimer = 0;
        hint->hide();
    } else if ((noInputTimer += frameLength) > patience) {
        noInputTimer = 0;
        carController->PlayExpression(EExpressions::IDLE_YAWNING);
        hint->show();
    }
}

/// It leads the car a little, and rises with it.
void HillClimbingController::follow() {
    constexpr float ahead = 2, smooth = 0.1f, calm = 1.2f;
    Vec2 at = mainCamera()->position(), car = carController->position();
    float height = std::max(0.f, car.y - road - calm);
    mainCamera()->setPosition({mix(at.x, car.x + ahead, smooth), mix(at.y, height, smooth)});
}

void HillClimbingController::finish() {
    canPlay = false;
    hint->hide();
    hush(_carAccelerating);
    auto& game = *SceneManagerCarDash::instance;
    game.confleette->show();
    play(game.cheerSound);
    after(3, [] { SceneManagerCarDash::instance->OnGameEnd(); });
}

void HillClimbingController::disabled() { hush(_carAccelerating); }

void PressButton::hold(bool isHeld) {
    constexpr float sunk = 0.92f;
    IsPressed = isHeld;
    object().setLocalScale(isHeld ? sunk : 1);
}

}  // namespace car_dash
