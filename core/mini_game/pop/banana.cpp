#include "core/mini_game/pop/banana.h"

void BananaMiniGameController::created() {
    PopGame::created();
    if (!instence) instence = this;
    path = placesOf(pathPoint);
}

void BananaMiniGameController::SubmarinAppear() {
    appear(submarin->get<PopGameTap>(), path.at(1), partical, path, [this] { CreateBubble(); });
}

void BananaMiniGameController::CreateBubble() {
    leave(submarin, secondPos->position(), thirdPos->position(), 4).onStart([this] {
        run(release({.balloon = bubble, .from = bubblePos, .pictures = allBubbleSprite, .size = {0.5f, 0.6f}}, 0));
    });
}

void BananaMiniGameWheel::started() {
    moveLocal(this, {1, object().localPosition().y}, 3).ease(Ease::linear).then([this] { letTap(true); });
}

void BananaMiniGameWheel::tapped() {
    BananaMiniGameController::instence->SubmarinAppear();
    moveLocal(this, {-20, object().localPosition().y}, 3).after(0.2f);
    letTap(false);
}

void BananaMiniGameSubmarine::tapped() {
    motion::stopAll(this);
    letTap(false);
    BananaMiniGameController::instence->CreateBubble();
}
