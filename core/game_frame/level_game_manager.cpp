#include "core/game_frame/level_game_manager.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

void LevelGameManager::chooseLevel(size_t count) {
    totalNumberOfLevels = static_cast<int>(count);
    levelId = savedLevel() >= 0 && savedLevel() < totalNumberOfLevels ? savedLevel() : 0;
}

void LevelGameManager::saveProgress() {
    savedLevel() = (levelId + 1) % totalNumberOfLevels;
    GameManager::instance->saveGameData();
}

void LevelGameManager::goOn(const AudioClip& sound) {
    if (levelsPlayed() + 1 >= levelsPerReward) {
        saveProgress();
        levelsPlayed() = 0;
        return gameOver();
    }
    isFinished = true;
    play(sound);
    buttonsHome = buttons->position();
    sliding = move(buttons, buttonsPlace->position(), 0.5f).ease(Ease::linear).then([this] {
        areButtonsLocked = false;
        pulses = {run(pulse(buttons->child(0), 0)), run(pulse(buttons->child(1), 0.5f))};
    });
}

Routine LevelGameManager::pulse(Ref<Object> button, float delay) {
    co_await seconds(delay);
    while (true) {
        co_await scaleTo(button, 1.2f, 1).ease(Ease::linear);
        co_await scaleTo(button, 1, 1).ease(Ease::linear);
        co_await seconds(0.5f);
    }
}

void LevelGameManager::closeLevel() {
    if (!isFinished) return;
    isFinished = false;
    levelsPlayed()++;
    areButtonsLocked = true;
    sliding.stop();
    for (auto& one : pulses) one.stop();
    for (size_t i = 0; i < 2; i++) {
        motion::stopAll(buttons->child(i));
        buttons->child(i)->setLocalScale(1);
    }
    buttons->setPosition(buttonsHome);
}

void LevelGameManager::playNext() {
    if (areButtonsLocked) return;
    saveProgress();
    leaveLevel();
}

void LevelGameManager::playAgain() {
    if (!areButtonsLocked) leaveLevel();
}

void LevelGameManager::leaveLevel() {
    playClick();
    passOverQuickTaps();  // something else comes up where the buttons were
    beginLevel();
}

void LevelGameManager::beginLevel() {
    areButtonsLocked = true;
    levelsPlayed()++;
    GameManager::instance->goToScene(activeScene());
}
