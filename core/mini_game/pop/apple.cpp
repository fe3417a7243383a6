#include "core/mini_game/pop/apple.h"

#include "core/motion/turn_about.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"

namespace {
constexpr float hidden = 5.4f, start = -14, end = -51;
}

Tween AppleGame::drive(float x, float seconds, float delay) {
    return moveLocal(appleCar, {x, appleCar->localPosition().y}, seconds).after(delay);
}

void AppleGame::setOut() {
    float toStart = int(appleCar->localPosition().x) == int(start) ? 0.f : 1.f;
    drive(start, toStart);
    drive(end, 4.2f, toStart).ease(Ease::linear);
    run(release({.balloon = bubble, .from = appleCar->child(0), .pictures = bubblePictures, .size = {1, 1.2f}}, toStart));
}

// ---- The mouse

void AppleMouse::started() {
    moveLocal(this, {0, object().localPosition().y}, 3).then([this] {
        get<Animator>()->play("idle");
        letTap(true);
    });
}

void AppleMouse::tapped() {
    letTap(false);
    motion::stopAll(AppleGame::instance->appleCar);
    switch (++clickCount) {
        case 1:
            return callCar(-11);
        case 2:
            return callCar(-15);
        default:
            return runAway();
    }
}

void AppleMouse::jump() {
    play(mouse);
    Vec2 ground = object().localPosition();
    moveLocal(this, ground + Vec2{0, 1}, 0.3f).then([this, ground] { moveLocal(this, ground, 0.3f); });
}

/// The car comes a little closer each time, and hides again.
void AppleMouse::callCar(float x) {
    jump();
    auto& game = *AppleGame::instance;
    game.drive(x, 1).ease(Ease::linear).then([this] {
        AppleGame::instance->drive(hidden, 1, 0.5f).ease(Ease::linear).then([this] { letTap(true); });
    });
}

/// The car chases the mouse off the road and comes back alone.
void AppleMouse::runAway() {
    auto& game = *AppleGame::instance;
    game.drive(-20, 1).ease(Ease::linear);
    play(mouse);
    moveLocal(this, {-15, object().localPosition().y}, 4);
    turnAbout(object());
    get<Animator>()->play("run");
    play(chariot);
    game.drive(-28, 2, 2).ease(Ease::linear).then([] {
        auto& game = *AppleGame::instance;
        game.appleCar->get<PopGameTap>()->letTap(true);
        game.drive(start, 3).ease(Ease::linear);
    });
}
