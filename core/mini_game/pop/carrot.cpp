/*
 * A tap on the gift starts a chain of timed moves: the rocket comes out, flies its path and leaves
 * with balloons, unless a tap on it sends it off sooner through setOut(). Both ways end in
 * letGo().
 */
#include "core/mini_game/pop/carrot.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"

void CarrotGame::spaceShipAppear() {
    auto path = placesOf(pathPoint);
    particle->show();
    play(giftOpen, {.overlaps = true});
    move(spaceship, firstPlace->position(), 1);
    scaleTo(spaceship, 1, 1).after(0.2f);
    // The delays all count from now: at firstPlace after 1 second, at the head of the path after
    // 3, at its end after 11.
    move(spaceship, path.at(0), 2).after(1);
    follow(spaceship, path, 8).ease(Ease::linear).after(3).then([this] {
        move(spaceship, secondPlace->position(), 4);
        move(spaceship, thirdPlace->position(), 5).after(4).ease(Ease::linear).onStart([this] { letGo(0); });
    });
}

void CarrotGame::setOut() {
    move(spaceship, secondPlace->position(), 1);
    move(spaceship, thirdPlace->position(), 5).after(1).ease(Ease::linear);
    letGo(0.5f);
}

void CarrotGame::letGo(float delay) {
    run(release({.balloon = bubble, .from = spaceship, .interval = 0.12f, .pictures = balloons, .lowest = -1, .spread = 3},
                delay));
}

// ---- The gift

void CarrotGift::started() {
    auto hill = object().parent();
    moveLocal(hill, {hill->localPosition().x, -1.5f}, 1);
}

void CarrotGift::tapped() {
    get<Animator>()->play("play");
    letTap(false);
    run(open());
}

Routine CarrotGift::open() {
    auto& game = CarrotGame::instance;
    co_await seconds(1);
    game->spaceShipAppear();
    co_await seconds(2);
    // The rocket is still on its way to path.at(0) here, 2 seconds after it appeared.
    game->spaceship->get<PopVehicle>()->letTap(true);
    co_await scaleTo(this, 0, 0.3f);
    hide();
}
