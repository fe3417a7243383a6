#include "games/arcade/party/fireworks/fireworks.h"

namespace fireworks {

// ---- The computer

void ComputerLight::started() {
    aiCollider = get<Collider>();
    tapSpeed = randomFloat(2, 5);
    run(blink());
}

Routine ComputerLight::blink() {
    aiCollider->setOn(false);
    co_await seconds(1);
    for (bool isOn = true;; isOn = !isOn) {
        aiCollider->setOn(isOn);
        fade(light, isOn ? 1 : 0, 0.3f);
        co_await seconds(tapSpeed);
    }
}

void ComputerLight::contactBegan(Collider& other) {
    if (auto rocket = other.get<Rocket>(); rocket && rocket->isComputer) rocket->fireWorkBlast();
}

// ---- The game

void FireworksParty::started() {
    PartyManager::started();
    Rocket::onBlast.listen(this, [this](Ref<Rocket> rocket) { progressBarFill(rocket->rocketId); });
    Rocket::onRefused.listen(this, [this](Ref<Rocket>) { refuse(); });
}

void FireworksParty::beginPlay() {
    if (isAIOn) aiSensor->show();
    every(0.25f, 1.5f, &FireworksParty::generateRockets);
}

std::vector<Ref<Object>> FireworksParty::toTouch() const {
    std::vector<Ref<Object>> rockets;
    for (auto& rocket : findAll<Rocket>())
        if (rocket->rocketId == 0 && !rocket->burst && std::abs(rocket->position().y) < 3) rockets.push_back(rocket);
    return rockets;
}

void FireworksParty::generateRockets() {
    for (int side : {0, 1}) rocketSpawn(side);
}

void FireworksParty::rocketSpawn(int sideIndex) {
    float outwards = sideIndex == 0 ? -1 : 1, width = partyField(sideIndex).size().x;
    float corner = sideIndex == 0 ? 2.6f : 1.4f;  // none flies behind the back button
    Vec2 start{outwards * randomFloat(1.1f, width - 1.2f), yPoint}, end{outwards * randomFloat(1.5f, width - corner), 6.5f};
    launcher->rocketSpawn(sideIndex, start, end)->isComputer = isComputer(sideIndex);
}

}  // namespace fireworks
