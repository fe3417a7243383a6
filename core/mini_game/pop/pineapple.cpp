#include "core/mini_game/pop/pineapple.h"

void PineappleGame::created() {
    PopGame::created();
    if (!instance) instance = this;
    path = placesOf(pathPoint);
}

void PineappleGame::pineappleAppear() {
    appear(pineapple->get<PopGameTap>(), firstPlace->position(), particle, path, [this] { createBubble(); });
}

void PineappleGame::createBubble() {
    leave(pineapple, secondPlace->position(), thirdPlace->position(), 3).onStart([this] {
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

void PineappleHelicopter::tapped() {
    motion::stopAll(this);
    letTap(false);
    PineappleGame::instance->createBubble();
}
