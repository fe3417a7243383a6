#include "games/arcade/party/feeding_animal/feeding_animal.h"

#include "core/sound_manager/sound_manager.h"

namespace feeding_animal {

void HungryAnimal::pressed() {
    auto& game = *FeedingAnimalSceneManager::instance;
    if (game.isAIOn && characterId == 1) game.refuse();
}

// ---- The computer

Routine FeedAnimalAi::openNowAndThen() {
    auto& game = *FeedingAnimalSceneManager::instance;
    co_await seconds(1);
    while (!game.isWinPopUpOn) {
        if (computer->canInteractWithChar) computer->thisAnimator->play("Mopen");
        co_await seconds(tapSpeed);
        computer->mouseExit();
        if (game.fillBarIncreaseValue[0] * 2 == static_cast<float>(game.highestScore)) tapSpeed = 8;
        co_await seconds(tapSpeed);
    }
}

// ---- The game

void FeedingAnimalSceneManager::started() {
    PartyManager::started();
    for (int side : {0, 1}) allCharacters.at(side)->onBite.listen(this, [this, side] { progressBarFill(side); });
    thrower->onThrow.listen(this, [this](int side) { playerFriends.at(side)->get<Animator>()->play("toss"); });
}

void FeedingAnimalSceneManager::playersChosen() {
    for (auto& animal : allCharacters)
        if (!isComputer(animal->characterId)) animal->thisAnimator->play("lesson");
}

void FeedingAnimalSceneManager::getReady() {
    for (auto& animal : allCharacters) {
        animal->thisAnimator->play("idle");
        animal->isTapOn = !isComputer(animal->characterId);
    }
}

void FeedingAnimalSceneManager::beginPlay() {
    aiSensor->setShown(isAIOn);
    thrower->begin();
}

void FeedingAnimalSceneManager::endPlay() {
    thrower->stop();
    aiSensor->hide();
    for (auto& animal : allCharacters) {
        animal->close();
        if (fillBarIncreaseValue.at(animal->characterId) >= static_cast<float>(highestScore)) run(playYay(animal));
    }
}

Routine FeedingAnimalSceneManager::playYay(Ref<HungryAnimal> winner) {
    co_await seconds(0.1f);
    winner->thisAnimator->play("happy");
    play(cheerSound, {.overlaps = true});
}

}  // namespace feeding_animal
