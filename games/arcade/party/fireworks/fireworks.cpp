#include "games/arcade/party/fireworks/fireworks.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

namespace fireworks {

constexpr int kinds = 5;  ///< of rockets on each side; the last one is special

// ---- A rocket

void RocketController::pressed() {
    if (isComputer) return FireworksGameManager::instance->refuse();
    FireWorkBlast();
}

void RocketController::FireWorkBlast() {
    auto& game = *FireworksGameManager::instance;
    play(randomOf(game.rocketBlast), {.overlaps = true});
    auto blast = copyAt(blastPrefab, position(), game.fireworksHolder);
    if (!isSpecial)
        for (auto& sparks : blast->allBelow<Particles>()) sparks->tints = {blastColor};
    hide();
    game.ProgressBarFill(rocketId);
}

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

void FireworksGameManager::beginPlay() {
    if (isAIOn) aiSensor->show();
    every(0.25f, 1.5f, &FireworksGameManager::GenerateRockets);
}

void FireworksGameManager::GenerateRockets() {
    for (int side : {0, 1}) RocketSpawn(side);
}

void FireworksGameManager::RocketSpawn(int sideIndex) {
    play(randomOf(rocketLaunch), {.overlaps = true});
    float outwards = sideIndex == 0 ? -1 : 1, width = partyField(sideIndex).size().x;
    Vec2 start{outwards * randomFloat(1.1f, width - 1.2f), yPoint}, end{outwards * randomFloat(1.5f, width - 1.4f), 6.5f};

    auto holder = copyAt(rocketPrefab, start, this);
    holder->setTurn((end - start).angle() - 90);

    auto rocket = holder->child(0)->get<RocketController>();
    rocket->rocketId = sideIndex;
    rocket->isComputer = isComputer(sideIndex);
    paint(*rocket, randomInt(0, kinds));
    shiftOrder(holder, layerOrder++);

    auto mover = rocket->get<MoveObject>();
    mover->newPosition = end;
    mover->speed = randomFloat(0.9f, 2.4f);
    mover->StartAgain();
}

void FireworksGameManager::paint(RocketController& rocket, int kind) {
    auto trail = rocket.object().child("Trail")->get<Particles>();
    rocket.get<Sprite>()->picture = rocketSprites.at(rocket.rocketId * kinds + kind);
    rocket.isSpecial = kind == kinds - 1;
    if (rocket.isSpecial) {
        rocket.object().setLocalScale(1.35f);
        rocket.blastPrefab = specialBlast;
        trail->tints = gradient;
    } else {
        rocket.blastColor = trailColors.at(rocket.rocketId * kinds + kind);
        rocket.blastPrefab = randomOf(fireworks);
        trail->tints = {rocket.blastColor};
    }
}

}  // namespace fireworks
