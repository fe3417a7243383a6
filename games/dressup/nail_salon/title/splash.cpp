#include "games/dressup/nail_salon/title/splash.h"

#include "core/analytics/analytics_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/grown_ups/rate_us.h"
#include "core/share/share_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/settings.h"

namespace nail_salon {

namespace {
constexpr const char* termsAccepted = "termsacepted";
}

// ---- For grown-ups

void SettingPop::refresh() {
    auto& player = GameManager::instance->gameData;
    sound->picture = player.isSoundOn ? switchedOn : switchedOff;
    music->picture = player.isMusicOn ? switchedOn : switchedOff;
    accepted->setShown(settings.get(termsAccepted, 0) == 1);
    int age = 2;
    for (auto& key : ages->children()) key->child("Chosen")->setShown(Splash::instance->chosenAge == std::to_string(age++));
}

void SettingPop::soundOnOff() {
    SoundManager::instance->toggleSound();
    refresh();
}
void SettingPop::musicOnOff() {
    SoundManager::instance->toggleMusic();
    refresh();
}
void SettingPop::rateUs() { openStarsPage(); }
void SettingPop::share() { ShareManager::instance->shareImage(""); }

void Splash::askGrownUp() {
    playClick();
    GrownUpPopup::instance->askThen([this] { settingPop->show(); });
}

void Splash::acceptTerms() {
    playClick();
    settings.set(termsAccepted, 1);
    settingPop->refresh();
}

void Splash::chooseAge(std::string age) {
    playClick();
    chosenAge = chosenAge.empty() ? age : "";
    settingPop->refresh();
}

// ---- The door

void Splash::started() { beginGame(); }

int Splash::userSessionCount(int timesPlayed) {
    for (int bucket : {50, 40, 30, 20, 10, 5})
        if (timesPlayed > bucket) return bucket;
    return 2;
}

void Splash::openDoor() {
    if (!std::exchange(isOpen, true)) run(letIn());
}

Routine Splash::letIn() {
    play(bell);
    door->play("open");
    host->play("wave");
    for (auto& guest : guests) guest->play("happy");
    co_await seconds(1.5f);
    int played = GameManager::instance->gameData.timesPlayed;
    AnalyticsManager::instance->logEventUserProperty("User_sessioncount", std::to_string(userSessionCount(played)));
    GameManager::instance->goToScene("ZadEvezUraveMainMenu");
}

HelpingHand::Move Splash::nextMove() {
    if (isOpen || settingPop->object().isShown() || GrownUpPopup::instance->panel->isShown()) return {};
    return {door, {}};
}

}  // namespace nail_salon
