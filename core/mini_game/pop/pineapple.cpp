/*
 * The cloud floats in, takes a tap and gives way to happyCloud, while the helicopter comes through
 * appear() and blows its bubbles on the last leg of setOut().
 */
#include "core/mini_game/pop/pineapple.h"

void PineappleGame::pineappleAppear() {
    appear(pineapple->get<PopVehicle>(), firstPlace->position(), particle, placesOf(pathPoint));
}

void PineappleGame::setOut() {
    leave(pineapple, secondPlace->position(), thirdPlace->position(), 3).onStart([this] {
        // The fifteenth bubble leaves after 14 * 0.07, about 1 of the 3 seconds.
        run(release({.balloon = bubble, .from = pineapple, .interval = 0.07f, .size = {1, 1.4f}}, 0));
    });
}

void PineappleCloud::started() {
    moveLocal(this, {0, object().localPosition().y}, 3).ease(Ease::linear).then([this] { letTap(true); });
}

void PineappleCloud::tapped() {
    auto& game = *PineappleGame::instance;
    hide();
    happyCloud->show();
    game.moveLocal(happyCloud, {-18, happyCloud->localPosition().y}, 3).ease(Ease::linear).after(0.3f);
    game.pineappleAppear();
}
