/*
 * Drives the coloured car along a road while a finger is held. CarGame turns the touch into
 * PlayerCar::isDriving, from which the car works out its wheel speed in each frame. The progress
 * fills the bar and moves the dawn on, and near the end it wakes the giants. The giants and birds
 * react by themselves to contact with the car.
 */
#include "colouring_studio/studio_car/studio_car.h"

#include <algorithm>

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace colouring_studio {

// ---- The car

void PlayerCar::started() {
    getReady();
    body->centre = {0, 0.4f};  // keeps it from tipping over
}

void PlayerCar::frame() {
    constexpr float acceleration = 1000, deceleration = 300, fastest = 800;  // so that who only taps gets on, too
    constexpr float torque = 3.5f;  // with 2 a car stays in a valley, with 5 it may end on its roof
    DrivenCar::frame();
    direction = isDriving ? 1 : 0;
    camera->setPosition({position().x, 0});
    // From rest, full speed takes 800 / 1000 = 0.8 s, and rolling out takes 800 / 300, about 2.7
    // s.
    speed = std::clamp(speed + (isDriving ? acceleration : -deceleration) * frameLength, 0.f, fastest);
    turnWheels(-speed, hasMotor ? torque : 0);
}

void PlayerCar::contactBegan(Collider& other) {
    if (other.object().tag == "Finish") isDriving = false;
}

// ---- Who sleeps there

void SleepingGiant::contactBegan(Collider& other) {
    // Counts the parts of the car in contact. With two wheels the count goes 0, 1, 2, 1, 0: the
    // first contact starts the laugh, and the last to leave ends it. isAwake is tested last so
    // that the count stays right after waking.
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
    // Switched off at once, or the next wheel would start the flight again.
    get<Collider>()->setOn(false);
    get<Animator>()->play("fly");
    play(flutter, {.overlaps = true});
    moveBy(this, {5, 9}, 2.2f).ease(Ease::quadIn);
}

// ---- The game

void CarGame::initialize() {
    car = playerCharacter->model()->body()->add<PlayerCar>();
    car->camera = camera;
    distance = ::distance(carStartPlace->position(), carEndPlace->position());
}

void CarGame::updateGame() {
    constexpr float step = 0.9f;
    float at = car->position().x, end = carEndPlace->position().x;
    // The frame of the release counts too, so a tap on a button does not reach the pedal as it
    // ends.
    bool isOnInterface = (isPointerDown() || isPointerReleased()) && isPointerOverInterface();
    if (!isOnInterface) held.by(isPointerDown() || !playingFingers().empty() ? 1 : 0);
    if (!held.isWorking() && car->isDriving && at <= end) {  // also when the app was put away meanwhile
        hush(carSound);
        play(carBrake, {.overlaps = true, .delay = 0.5f});
        car->isDriving = false;
    }
    if (isOnInterface) return;
    // Measured from the farthest step, so rolling back and forth adds nothing. Over a distance of
    // 90, a hundred steps of 0.9 would give 100 / 90 = 1.11, which is why the dawn is capped at 1.
    if (at >= previousPlace.x + step) {
        previousPlace.x = at;
        fillBar->fill = ++stepsMade / distance;
        dawn->playFrom("dawn", std::min(fillBar->fill, 1.f));
    }
    if (held.isWorking() && at < end) {
        play(carSound, {.loops = true});
        car->isDriving = true;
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

void CarGame::onPause() {
    car->hasMotor = false;
    // Forgets the finger from before the pause, so it cannot set the car going afterwards.
    held = {};
}

void CarGame::onResume() {
    car->hasMotor = true;
    car->isDriving = false;
}

}  // namespace colouring_studio
