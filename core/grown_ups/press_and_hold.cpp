#include "core/grown_ups/press_and_hold.h"

#include "core/game_manager/game_manager.h"
#include "core/localization/localization_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/tappable.h"

void PressandHold::pressed() {
    GameManager& game = *GameManager::instance;
    if (game.disableClickOnUI) return;
    if (game.gameData.isPressHoldOff) return onHeld();
    holding = run(hold());
    hiding.stop();
    hiding = run(hideCountdown());
}

Routine PressandHold::hold() {
    say("Press for 2 Seconds to ");
    co_await seconds(1);
    say("Press for 1 Second to ");
    co_await seconds(1);
    GameManager::instance->notificationPanel->hide();
    onHeld();
}

void PressandHold::say(const std::string& key) const {
    GameManager& game = *GameManager::instance;
    LocalizationManager& words = *LocalizationManager::instance;
    game.notificationPanelText->text =
        words.GetLocalizedValue(key, game.notificationPanelText) + words.GetLocalizedValue(isExit ? "Exit" : "Open");
    game.notificationPanel->show();
}

/// Also after the finger was lifted early, so that one can read what is asked for.
Routine PressandHold::hideCountdown() {
    co_await seconds(2);
    GameManager::instance->notificationPanel->hide();
}

void PressandHold::dragged() {
    if (!isUnderFinger(object())) holding.stop();
}
void PressandHold::released() { holding.stop(); }

void PressandHold::disabled() {
    if (GameManager::instance && GameManager::instance->notificationPanel) GameManager::instance->notificationPanel->hide();
}

void PressandHold::GoHome() {
    SoundManager::instance->PlayButtonSound();
    GameManager::instance->LoadScene("0_HomeScreen", false);
}
