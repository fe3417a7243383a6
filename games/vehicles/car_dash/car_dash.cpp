#include "games/vehicles/car_dash/car_dash.h"

#include <array>

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace car_dash {

namespace {
constexpr float road = -2.9f, carSize = 1.05f;
}  // namespace

// ---- Which car, and where

void CarDashGame::started() {
    beginGame();
    letEachFingerHold();
    if (std::exchange(*CarHandOver::isComing, false)) comeFromWorkshop();
}

void CarDashGame::comeFromWorkshop() {
    garages->skip(CarHandOver::selectedCarId, CarHandOver::selectedGarageId);
    currentCar = garages->selectedCar;
    currentCar->setPosition({0, road});
    currentCar->setTurn(0);
    showRoad(CarHandOver::selectedGarageId);
    run(rollOut(0));
}

void CarDashGame::driveOut() {
    currentCar = garages->selectedCar;
    constexpr float way = 9;
    garages->letOthersGo();
    showRoad(garages->selectedGarageId);
    run(rollOut(way));
}

void CarDashGame::showRoad(int garageId) {
    std::vector levels{skullLevels, monsterLevels, normalLevels, animalLevels, weirdLevels};
    randomOf(levels.at(garageId))->show();
}

void CarDashGame::collectStar() {
    starCount->text = std::to_string(++stars);
    punchScale(starSign, {0.25f, 0.25f}, 0.3f);
}

const std::string& CarDashGame::driversVoice() const { return voices.at(currentCar->get<DecoratedCar>()->carId - 1); }

Routine CarDashGame::rollOut(float way) {
    constexpr float ahead = 2, speed = 5;
    scaleTo(currentCar, carSize, 0.5f);
    co_await move(currentCar, {0, road}, 0.5f).ease(Ease::bounceOut);
    copyAt(objectTemplate("core/effects/puff"), currentCar->child("Pipe")->position());
    if (way == 0) {
        after(1, [this] { garages->honk(); });
    } else {
        garages->startEngine();
        co_await seconds(0.5f);
        moveBy(mainCamera(), {way + ahead, 0}, way / speed).ease(Ease::sineInOut);
        co_await moveBy(currentCar, {way, 0}, way / speed).ease(Ease::sineInOut);
        hush(garages->engine);
    }
    controls->show();
}

void CarDashGame::endAtCar() {
    endCircle->setPosition(currentCar->position() + Vec2{0, 2.8f});
    gameOver();
}

std::string CarDashGame::mistakeInScene() const {
    return voices.size() == garages->allCars().size() ? "" : "the driver of each car needs a voice";
}

// ---- Driving

void DrivingControls::started() {
    engine = CarDashGame::instance->garages->engine;
    car = CarDashGame::instance->currentCar->add<Car>();
    car->takeWheel(CarDashGame::instance->driversVoice());
    smoke = copyAt(smokeTemplate, car->object().child("Pipe")->position(), car->object().child("Pipe"))->get<Particles>();
    canPlay = true;
    hint->show();
}

void DrivingControls::frame() {
    if (canPlay) steer();
    follow();
}

void DrivingControls::steer() {
    constexpr float pause = 2.5f, patience = 5, boredom = 8;
    if (leftArrow->held.fingers() > 0 && rightArrow->held.fingers() == 0) rightArrow->held = {};
    if (rightArrow->held.fingers() > 0 && leftArrow->held.fingers() == 0) leftArrow->held = {};
    bool left = leftArrow->held.isWorking(), right = rightArrow->held.isWorking();
    int before = car->direction;
    car->direction = car->isBoosted || car->isHeld ? 0 : right ? 1 : left ? -1 : 0;
    if (car->direction > 0 && before <= 0) smoke->play();
    if (left || right)
        play(engine, {.loops = true});
    else
        hush(engine);
    bool isInVain = drivesInVain();
    if (left || right || car->isHeld) {
        idleTime = 0;
        hint->setShown(isInVain);
        return showArrows(isInVain);
    }
    idleTime += frameLength;
    if (idleTime > pause) showArrows(true);
    if (idleTime > patience) hint->show();
    if (idleTime < boredom) return;
    idleTime = 0;
    constexpr std::array bored{Expression::idleYawning, Expression::idleWhistling, Expression::sneeze};
    car->playExpression(randomOf(bored));
}

/// Who drives on and on against the end of the road is shown the other pedal in the middle of that.
bool DrivingControls::drivesInVain() {
    constexpr float little = 2, patience = 15, shown = 4;
    float place = car->position().x;
    if (rightArrow->held.isWorking() || car->isHeld || std::abs(place - triedAt) > little || inVain > patience + shown) {
        triedAt = place;
        inVain = 0;
    }
    if (leftArrow->held.isWorking()) inVain += frameLength;
    return inVain > patience;
}

void DrivingControls::showArrows(bool areShown) {
    constexpr float seconds = 1.5f;
    if (std::exchange(areArrowsShown, areShown) == areShown) return;
    for (auto& button : {leftArrow, rightArrow}) fade(button->get<Group>(), areShown ? 1 : 0, seconds);
}

/// It leads the car a little and rises with it, but keeps the road and what lies below it in view; and it sees more the faster
/// and higher the car is.
void DrivingControls::follow() {
    constexpr float ahead = 2, smooth = 0.1f, calm = 1.2f, rise = 0.36f, low = 0.45f, zoom = 0.08f;
    Vec2 at = mainCamera()->position(), place = car->position();
    float height = rise * std::max(0.f, place.y - road - calm) - low;
    mainCamera()->setPosition({mix(at.x, place.x + ahead, smooth), mix(at.y, height, smooth)});
    mainCamera()->size = mix(mainCamera()->size, wantedSize(), zoom);
}

float DrivingControls::wantedSize() const {
    constexpr float least = 4.6f, most = 6.3f, driver = 3.2f, withFriends = 4.7f;
    if (!canPlay) return withFriends;
    float speed = car->body->speed.length() * (car->isHeld ? 0.2f : 0.12f);
    float top = car->position().y + driver - mainCamera()->position().y;
    return std::clamp(std::max(4.2f + speed, top), least, most);
}

void DrivingControls::finish() {
    canPlay = false;
    for (auto& button : {leftArrow, rightArrow}) button->hide();
    hint->hide();
    hush(engine);
    auto& game = *CarDashGame::instance;
    game.confetti->setPosition(mainCamera()->position() + Vec2{0, mainCamera()->size + 1});
    game.confetti->show();
    punchScale(game.starSign, {0.6f, 0.6f}, 1);
    after(0.8f, [this] {
        auto prize = copyAt(CarDashGame::instance->prize, car->position() + Vec2{0, 4});
        prize->setParent(car);
        prize->setLocalScale(0);
        scaleTo(prize, 1, 0.5f).ease(Ease::backOut);
    });
    play(game.cheerSound);
    after(3, [] { CarDashGame::instance->endAtCar(); });
}

void DrivingControls::disabled() { hush(engine); }

void PressButton::hold(int fingers) {
    constexpr float sunk = 0.92f;
    held.by(fingers);
    object().setLocalScale(fingers > 0 ? sunk : 1);
}

}  // namespace car_dash
