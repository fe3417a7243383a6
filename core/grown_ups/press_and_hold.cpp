#include "core/grown_ups/press_and_hold.h"

#include "core/game_manager/game_manager.h"
#include "core/localization/localization_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/tappable.h"

void PressAndHold::pressed() {
    GameManager& game = *GameManager::instance;
    if (game.buttonLock) return;
    if (game.gameData.isPressHoldOff) return onHeld();
    holding = run(hold());
}

/// What is said stays for its two seconds when the finger is lifted early, so that one can read what is asked for.
Routine PressAndHold::hold() {
    say("Press for 2 Seconds to ", 2);
    co_await seconds(1);
    say("Press for 1 Second to ", 1);
    co_await seconds(1);
    onHeld();
}

void PressAndHold::say(const std::string& key, float seconds) const {
    GameManager& game = *GameManager::instance;
    LocalizationManager& words = *LocalizationManager::instance;
    game.showMessage(words.getLocalizedValue(key, game.notificationText) + words.getLocalizedValue(verb), seconds);
}

void PressAndHold::dragged() {
    if (!isUnderFinger(object())) holding.stop();
}
void PressAndHold::released() { holding.stop(); }

void PressAndHold::disabled() {
    if (GameManager::instance && GameManager::instance->notificationPanel) GameManager::instance->notificationPanel->hide();
}

void PressAndHold::goHome() {
    playClick();
    GameManager::instance->goToScene("0_HomeScreen");
}
