#include "core/mini_game/pop/pineapple.h"

void PineappleMiniGameController::created() {
    PopGame::created();
    if (!instence) instence = this;
    path = placesOf(pathPoint);
}

void PineappleMiniGameController::PineappleAppear() {
    appear(pineapple->get<PopGameTap>(), firstPos->position(), partical, path, [this] { CreateBubble(); });
}

void PineappleMiniGameController::CreateBubble() {
    leave(pineapple, secondPos->position(), thirdPos->position(), 3).onStart([this] {
        run(release({.balloon = bubble, .from = pineapple, .interval = 0.07f, .size = {1, 1.4f}}, 0));
    });
}

void PineappleMiniGameCloud::started() {
    moveLocal(this, {0, object().localPosition().y}, 3).ease(Ease::linear).then([this] { letTap(true); });
}

void PineappleMiniGameCloud::tapped() {
    auto& game = *PineappleMiniGameController::instence;
    hide();
    happyCloud->show();
    game.moveLocal(happyCloud, {-18, happyCloud->localPosition().y}, 3).ease(Ease::linear).after(0.3f);
    game.PineappleAppear();
}

void PineappleMiniGameHelicopter::tapped() {
    motion::stopAll(this);
    letTap(false);
    PineappleMiniGameController::instence->CreateBubble();
}
