#include "home/settings/settings_panel.h"

#include "core/analytics/analytics_manager.h"
#include "core/back/back_key.h"
#include "core/game_manager/game_manager.h"
#include "core/links/page_link.h"
#include "core/localization/localization_manager.h"
#include "core/player/arrivals.h"
#include "core/share/share_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "home/settings/audio_recorder.h"

static constexpr int profile = 1;  // the number of its page

bool SettingsPanel::isLocked() { return GameManager::instance->buttonLock; }

/// Whether anything is on a page that holds nothing but ways to the maker.
static bool leadsAnywhere(const Ref<Object>& page) {
    return std::ranges::any_of(page->allBelow<NeedsPage>(true), [](auto& one) { return one->isKnown(); }) ||
           std::ranges::any_of(page->allBelow<PageLink>(true), [](auto& one) { return !one->address().empty(); });
}

void SettingsPanel::enabled() {
    tabs.back()->setShown(leadsAnywhere(pages.back()));
    arrivals::onRecord.listen(this, &SettingsPanel::refresh);
    refresh();
    open(0);
}

void SettingsPanel::disabled() {
    arrivals::onRecord.forget(this);
    isBeginning = false;
    onClosed();
}

void SettingsPanel::begin() {
    isBeginning = true;
    open(profile);
}

void SettingsPanel::refresh() {
    const GameData& data = GameManager::instance->gameData;
    languages->choose(data.language);
    showSwitch(soundSwitch, data.isSoundOn);
    showSwitch(musicSwitch, data.isMusicOn);
    showSwitch(holdSwitch, !data.isPressHoldOff);
}

void SettingsPanel::showSwitch(const Ref<Sprite>& face, bool isOn) { face->picture = switchPictures.at(isOn ? 0 : 1); }

void SettingsPanel::close() {
    playClick();
    get<PopUp>()->stay();  // below what may open now
    if (!get<AudioRecorder>()->finish()) hide();
}

// ---- Pages

void SettingsPanel::changePage(int id) {
    if (isLocked()) return;
    playClick();
    open(id);
}

void SettingsPanel::open(int id) {
    toast->object().hide();
    beginning->setShown(isBeginning && id == profile);
    pages.at(profile)->child("RecordHint")->setShown(!isBeginning);  // which lies in the same place
    if (id != profile) get<AudioRecorder>()->finish();
    for (int i = 0; i < static_cast<int>(pages.size()); i++) {
        bool isOpen = i == id;
        pages[i]->setShown(isOpen);
        tabs[i]->children().at(0)->setShown(isOpen);
        tabs[i]->children().at(1)->get<Text>()->colour = captionColours.at(isOpen ? 1 : 0);
    }
}

// ---- Language and switches

void SettingsPanel::changeLanguage() {
    if (isLocked()) return;
    playClick();
    GameManager::instance->gameData.language = languages->chosen;
    GameManager::instance->saveGameData();
    GameManager::instance->setLanguageFile();
}

void SettingsPanel::toggleSound() {
    if (isLocked()) return;
    SoundManager::instance->toggleSound();
    refresh();
    confirm(GameManager::instance->gameData.isSoundOn ? "Sound On" : "Sound Off");
}

void SettingsPanel::toggleMusic() {
    if (isLocked()) return;
    SoundManager::instance->toggleMusic();
    refresh();
    confirm(GameManager::instance->gameData.isMusicOn ? "Music On" : "Music Off");
}

void SettingsPanel::toggleHold() {
    if (isLocked()) return;
    playClick();
    bool& isOff = GameManager::instance->gameData.isPressHoldOff;
    isOff = !isOff;
    GameManager::instance->saveGameData();
    refresh();
    confirm(isOff ? "Long press to exit Disabled" : "Long press to exit Enabled");
}

void SettingsPanel::confirm(const std::string& key) {
    toastText->text = LocalizationManager::instance->getLocalizedValue(key, toastText);
    confirming.stop();
    confirming = run(showConfirmation());
}

Routine SettingsPanel::showConfirmation() {
    motion::stopAll(toast);
    toast->colour.a = 0;
    toast->object().show();
    co_await fade(toast, 1, 0.2f);
    co_await seconds(2);
    co_await fade(toast, 0, 0.5f);
    toast->object().hide();
}

void SettingsPanel::rate() {
    onRate();
    AnalyticsManager::instance->logEvent("User_RateUs_Setting_Click");
}

void SettingsPanel::share() { ShareManager::instance->shareImage(""); }
