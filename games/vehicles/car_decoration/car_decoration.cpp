/*
 * Leads one car from the garage through the stations and on to the road. takeIn hands the chosen
 * car to a routine that drives it to the crane; after that transitTo, travel and carry move it
 * between stations, and arrive opens each station and brings its buttons. isOnItsWay is set from
 * the start of a journey until arrive, and meanwhile hints and further journeys are refused. The
 * car is saved by keep before it moves on.
 */
#include "games/vehicles/car_decoration/car_decoration.h"

#include "core/game_manager/game_manager.h"
#include "core/motion/rolling.h"
#include "core/scene_components/in_between.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "games/vehicles/car_decoration/parts.h"
#include "games/vehicles/car_decoration/washing.h"

namespace car_decoration {

void CarDecorationGame::started() { beginGame(); }

/// After each station's own work the hand leads on.
HelpingHand::Move CarDecorationGame::nextMove() {
    auto& station = *stations.at(atStation);
    if (!car || isOnItsWay || !station.isPlayable) return {};
    // The station's own hint goes first. Only when it has none is a button shown, and driving
    // comes before the next station and the wash.
    if (auto move = station.nextMove(); move.thing) return move;
    for (auto& button : {carDashButton, nextButton, carWashButton})
        if (button->isShown()) return {button};
    return {};
}

// ---- Into the workshop

void CarDecorationGame::takeIn() {
    car = garages->selectedCar;
    CarHandOver::selectedCarId = car->carId;
    CarHandOver::selectedGarageId = garages->selectedGarageId;
    // This is the look that reset goes back to, so it is stored before the child can change
    // anything.
    car->saveDefaultCarData();
    garages->letOthersGo();
    auto driver = car->object().child("Driver");
    auto area = driver->add<Circle>();
    area->radius = 1;
    area->offset = Vec2{0, 2.2f};
    driver->add<DriverTap>();
    // Set before the routine starts, so that no other journey can begin until arrive clears it.
    isOnItsWay = true;
    run(driveToWorkshop());
}

Routine CarDecorationGame::driveToWorkshop() {
    constexpr float carSpeed = 10, carSize = 1.6f;
    co_await moveBy(car, {0, -0.2f}, 0.3f).ease(Ease::linear);
    copyAt(objectTemplate("core/effects/puff"), car->object().child("Pipe")->position());
    garages->startEngine();
    car->object().child("Driver")->get<Animator>()->play("drive_happy");
    co_await seconds(1);

    isFollowing = true;
    float time = distance(car->position(), crane->position()) / carSpeed;
    // The car grows only in the second half of the drive: over 20 units it drives 2 seconds and
    // grows during the last one.
    scaleTo(car, carSize, time / 2).after(time / 2);
    co_await move(car, crane->position(), time).ease(Ease::sineInOut);
    hush(garages->engine);
    for (auto& wheel : car->object().allBelow<Rolling>()) wheel->setOn(false);
    // From here on the car hangs on the crane, and carry has to move only the crane.
    car->object().setParent(crane);
    co_await carry(colour, 1);
    arrive();
}

void DriverTap::pressed() {
    CarDecorationGame::instance->garages->honk();
    playInBetween(*this, get<Animator>(), "drive_giggle");
}

void CarDecorationGame::frame() {
    constexpr float haste = 10;
    if (!isFollowing) return;
    Vec2 at = mainCamera()->position();
    // The camera follows sideways only and closes part of the distance in each frame, so it trails
    // the car softly.
    mainCamera()->setPosition({mix(at.x, car->position().x, haste * frameLength), at.y});
}

// ---- From station to station

Routine CarDecorationGame::carry(int to, float speed) {
    constexpr float craneSpeed = 10, lift = 0.4f;
    float high = crane->position().y;
    play(liftSound, {.loops = true});
    co_await moveBy(crane, {0, lift}, 0.3f);
    Vec2 goal{stops.at(to)->position().x, high + lift};
    // The goal is as high as the lifted crane, so the way is level: 15 units take 1.5 seconds at
    // speed 1 and half a second at speed 3.
    co_await move(crane, goal, distance(crane->position(), goal) / (craneSpeed * speed)).ease(Ease::sineInOut);
    co_await moveBy(crane, {0, -lift}, 0.3f).ease(Ease::bounceOut);
    hush(liftSound);
    // Until here atStation still names the station the car came from.
    atStation = to;
}

void CarDecorationGame::transitTo(int level, float speed) {
    if (std::exchange(isOnItsWay, true)) return;
    // Comes before the journey so that a showWays still waiting cannot bring the buttons up on the
    // way.
    hideWays();
    stations.at(atStation)->leave();
    keep();
    run(travel(level, speed));
}

Routine CarDecorationGame::travel(int to, float speed) {
    co_await seconds(0.4f);
    co_await carry(to, speed);
    arrive();
}

void CarDecorationGame::arrive() {
    isOnItsWay = false;
    stations.at(atStation)->enter(car);
    showWays();
}

void CarDecorationGame::goToWash() {
    constexpr float quick = 3;
    // transitTo would refuse too, but only after the car had been soiled.
    if (isOnItsWay) return;
    stations.at(wash)->get<WashStation>()->soil(car);
    transitTo(wash, quick);
}

void CarDecorationGame::carIsClean() { carDashButton->show(); }

void CarDecorationGame::goDriving() {
    if (std::exchange(isOnItsWay, true)) return;
    // The car is saved before the scene changes, because the road shows it as it was last saved.
    keep();
    CarHandOver::isComing = true;
    GameManager::instance->goToScene("CarDash");
}

/// The second tap counts once the first has been looked at: small fingers often tap twice.
void CarDecorationGame::reset() {
    constexpr float patience = 3;
    constexpr uint64_t doubleTap = 36;  // frames
    // Every tap moves this mark, also one that is ignored. After a first tap at frame 100, taps at
    // 120 and 150 are both too quick, and one at 190 resets the car if the button is still lit.
    uint64_t before = std::exchange(resetTappedAt, frameCount());
    if (!std::exchange(isResetArmed, true)) {
        light(resetButton, true);
        resetCall = after(patience, &CarDecorationGame::disarmReset);
        return;
    }
    if (frameCount() - before < doubleTap) return;
    disarmReset();
    copyAt(objectTemplate("core/effects/puff"), car->position() + Vec2{0, 1.5f});
    car->resetData();
    stations.at(atStation)->carWasReset();
}

void CarDecorationGame::disarmReset() {
    // Without this a timer from an earlier first tap could put out a button that has been lit
    // again since.
    resetCall.stop();
    isResetArmed = false;
    light(resetButton, false);
}

void CarDecorationGame::light(Ref<Object> button, bool isLit) {
    scaleTo(button, isLit ? 1.2f : 1, 0.3f);
    fade(button->get<Group>(), isLit ? 1 : 0.6f, 0.3f);
}

// ---- The buttons around

void CarDecorationGame::showWays() {
    constexpr float patience = 3;
    int level = atStation;
    after(patience, [this, level] {
        // These conditions keep goOn and goBack within the stations, as neither checks its target:
        // props has no next button, and colour and wash have no previous one.
        if (level != props) lead(nextButton, level + 1);
        if (level > colour) lead(previousButton, level - 1);
        if (level == props) lead(carWashButton, wash);
        resetButton->setShown(level != wash);
    });
}

void CarDecorationGame::lead(Ref<Object> button, int to) {
    button->child("Sign")->get<Sprite>()->picture = signs.at(to);
    button->show();
    punchScale(button, {0.2f, 0.2f}, 0.4f);
}

void CarDecorationGame::hideWays() {
    stopCalls();
    disarmReset();
    for (auto& button : {nextButton, previousButton, carWashButton, carDashButton, resetButton}) button->hide();
}

// ---- The car is never lost

/// A sticker in the child's hand is not on the car, but not gone either: the file waits until it is let go.
void CarDecorationGame::keep() {
    // Skipping the save leaves the last file as it is, with the held sticker still in it.
    bool isWhole = std::ranges::none_of(findAll<MovableSticker>(), [](auto& sticker) { return sticker->isHeld; });
    if (car && isWhole) car->saveCarData();
}

}  // namespace car_decoration
