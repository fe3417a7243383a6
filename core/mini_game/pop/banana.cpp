/*
 * The rolled-in wheel calls the submarine through appear(), and setOut(), reached by a tap on it
 * or at the end of its path, sends it away.
 */
#include "core/mini_game/pop/banana.h"

void BananaGame::submarineAppear() {
    auto path = placesOf(pathPoint);
    appear(submarine->get<PopVehicle>(), path.at(1), particle, path);
}

void BananaGame::setOut() {
    // onStart belongs to the last leg, so no bubble comes during the first one.
    leave(submarine, secondPlace->position(), thirdPlace->position(), 4).onStart([this] {
        run(release({.balloon = bubble, .from = bubblePlace, .pictures = bubblePictures, .size = {0.5f, 0.6f}}, 0));
    });
}

void ShipsWheel::started() {
    moveLocal(this, {1, object().localPosition().y}, 3).ease(Ease::linear).then([this] { letTap(true); });
}

void ShipsWheel::tapped() {
    BananaGame::instance->submarineAppear();
    moveLocal(this, {-20, object().localPosition().y}, 3).after(0.2f);
    letTap(false);
}
