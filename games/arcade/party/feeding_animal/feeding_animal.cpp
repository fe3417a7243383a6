#include "games/arcade/party/feeding_animal/feeding_animal.h"

#include "core/sound_manager/sound_manager.h"

namespace feeding_animal {

void HungryAnimal::pressed() {
    auto& game = *FeedingAnimalParty::instance;
    if (game.isAIOn && characterId == 1) game.refuse();
}

// ---- The computer

Routine FeedAnimalAi::openNowAndThen() {
    auto& game = *FeedingAnimalParty::instance;
    co_await seconds(1);
    while (!game.isWon) {
        if (computer->canInteractWithChar) computer->thisAnimator->play("Mopen");
        co_await seconds(tapSpeed);
        computer->mouseExit();
        if (game.sideProgress[0] * 2 == static_cast<float>(game.highestScore)) tapSpeed = 8;
        co_await seconds(tapSpeed);
    }
}

// ---- The game

void FeedingAnimalParty::started() {
    PartyManager::started();
    for (int side : {0, 1}) characters.at(side)->onBite.listen(this, [this, side] { progressBarFill(side); });
    thrower->onThrow.listen(this, [this](int side) { playerFriends.at(side)->get<Animator>()->play("toss"); });
}

void FeedingAnimalParty::playersChosen() {
    for (auto& animal : characters)
        if (!isComputer(animal->characterId)) animal->thisAnimator->play("lesson");
}

void FeedingAnimalParty::getReady() {
    for (auto& animal : characters) {
        animal->thisAnimator->play("idle");
        animal->isTapOn = !isComputer(animal->characterId);
    }
}

void FeedingAnimalParty::beginPlay() {
    aiSensor->setShown(isAIOn);
    thrower->begin();
}

void FeedingAnimalParty::endPlay() {
    thrower->stop();
    aiSensor->hide();
    for (auto& animal : characters) {
        animal->close();
        if (sideProgress.at(animal->characterId) >= static_cast<float>(highestScore)) run(playYay(animal));
    }
}

Routine FeedingAnimalParty::playYay(Ref<HungryAnimal> winner) {
    co_await seconds(0.1f);
    winner->thisAnimator->play("happy");
    play(cheerSound, {.overlaps = true});
}

}  // namespace feeding_animal
