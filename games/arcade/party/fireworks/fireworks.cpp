#include "games/arcade/party/fireworks/fireworks.h"

namespace fireworks {

// ---- The computer

void FireCrackerAi::started() {
    aiCollider = get<Collider>();
    tapSpeed = randomFloat(2, 5);
    run(blink());
}

Routine FireCrackerAi::blink() {
    aiCollider->setOn(false);
    co_await seconds(1);
    for (bool isOn = true;; isOn = !isOn) {
        aiCollider->setOn(isOn);
        fade(light, isOn ? 1 : 0, 0.3f);
        co_await seconds(tapSpeed);
    }
}

void FireCrackerAi::contactBegan(Collider& other) {
    if (auto rocket = other.get<RocketController>(); rocket && rocket->isComputer) rocket->FireWorkBlast();
}

// ---- The game

void FireworksGameManager::started() {
    PartyManager::started();
    RocketController::onBlast.listen(this, [this](Ref<RocketController> rocket) { ProgressBarFill(rocket->rocketId); });
    RocketController::onRefused.listen(this, [this](Ref<RocketController>) { refuse(); });
}

void FireworksGameManager::beginPlay() {
    if (isAIOn) aiSensor->show();
    every(0.25f, 1.5f, &FireworksGameManager::GenerateRockets);
}

std::vector<Ref<Object>> FireworksGameManager::toTouch() const {
    std::vector<Ref<Object>> rockets;
    for (auto& rocket : findAll<RocketController>())
        if (rocket->rocketId == 0 && !rocket->burst && std::abs(rocket->position().y) < 3) rockets.push_back(rocket);
    return rockets;
}

void FireworksGameManager::GenerateRockets() {
    for (int side : {0, 1}) RocketSpawn(side);
}

void FireworksGameManager::RocketSpawn(int sideIndex) {
    float outwards = sideIndex == 0 ? -1 : 1, width = partyField(sideIndex).size().x;
    float corner = sideIndex == 0 ? 2.6f : 1.4f;  // none flies behind the back button
    Vec2 start{outwards * randomFloat(1.1f, width - 1.2f), yPoint}, end{outwards * randomFloat(1.5f, width - corner), 6.5f};
    launcher->RocketSpawn(sideIndex, start, end)->isComputer = isComputer(sideIndex);
}

}  // namespace fireworks
