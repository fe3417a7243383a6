#include "home/settings/settings_panel.h"

#include "core/analytics/firebase_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/localization/localization_manager.h"
#include "core/share/share_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "home/accounts/store_and_get_data.h"

static constexpr int profile = 1;  // its page

static bool isLocked() { return GameManager::instance->disableClickOnUI; }

void SettingsPanel::enabled() {
    StoreAndGetData::getAndsetName.listen(this, &SettingsPanel::refresh);
    refresh();
    open(0);
}

void SettingsPanel::disabled() {
    StoreAndGetData::getAndsetName.forget(this);
    onClosed();
}

void SettingsPanel::begin() {
    open(profile);
    beginning->show();
    allPanel[profile]->child("RecordHint")->hide();  // which lies in the same place
}

void SettingsPanel::refresh() {
    const GameData& data = GameManager::instance->gameData;
    dropdown->choose(data.language);
    showSwitch(soundOnOffImage, data.isSoundOn);
    showSwitch(musicOnOffImage, data.isMusicOn);
    showSwitch(childLockOnOffImage, !data.isPressHoldOff);
}

void SettingsPanel::showSwitch(const Ref<Sprite>& face, bool isOn) { face->picture = onOffSprites.at(isOn ? 0 : 1); }

void SettingsPanel::Close() {
    SoundManager::instance->PlayButtonSound(0);
    hide();
}

// ---- Pages

void SettingsPanel::ChangePanel(int id) {
    if (isLocked()) return;
    SoundManager::instance->PlayButtonSound(0);
    open(id);
}

void SettingsPanel::open(int id) {
    longpress->object().hide();
    beginning->hide();
    allPanel.at(profile)->child("RecordHint")->show();
    if (id != profile) onPageChanged();
    for (int i = 0; i < static_cast<int>(allPanel.size()); i++) {
        bool isOpen = i == id;
        allPanel[i]->setShown(isOpen);
        allbutton[i]->children().at(0)->setShown(isOpen);
        allbutton[i]->children().at(1)->get<Text>()->colour = selectColor.at(isOpen ? 1 : 0);
    }
}

// ---- Language and switches

void SettingsPanel::SetFlag() {
    if (isLocked()) return;
    SoundManager::instance->PlayButtonSound();
    GameManager::instance->gameData.language = dropdown->chosen;
    GameManager::instance->SaveGameData();
    GameManager::instance->SetLanguageFile();
}

void SettingsPanel::SoundToggle() {
    if (isLocked()) return;
    SoundManager::instance->ToggleSound();
    refresh();
    confirm(GameManager::instance->gameData.isSoundOn ? "Sound On" : "Sound Off");
}

void SettingsPanel::MusicToggle() {
    if (isLocked()) return;
    SoundManager::instance->ToggleMusic();
    refresh();
    confirm(GameManager::instance->gameData.isMusicOn ? "Music On" : "Music Off");
}

void SettingsPanel::LongPressToggle() {
    if (isLocked()) return;
    SoundManager::instance->PlayButtonSound(0);
    bool& isOff = GameManager::instance->gameData.isPressHoldOff;
    isOff = !isOff;
    GameManager::instance->SaveGameData();
    refresh();
    confirm(isOff ? "Long press to exit Disabled" : "Long press to exit Enabled");
}

void SettingsPanel::confirm(const std::string& key) {
    longpressText->text = LocalizationManager::instance->GetLocalizedValue(key, longpressText);
    confirming.stop();
    confirming = run(showConfirmation());
}

Routine SettingsPanel::showConfirmation() {
    motion::stopAll(longpress);
    longpress->colour.a = 0;
    longpress->object().show();
    co_await fade(longpress, 1, 0.2f);
    co_await seconds(2);
    co_await fade(longpress, 0, 0.5f);
    longpress->object().hide();
}

void SettingsPanel::RateButtonClick() {
    onRate();
    FirebaseManager::instance->LogEvent("User_RateUs_Setting_Click");
}

void SettingsPanel::ShareButtonClick() { ShareManager::instance->ShareImage(""); }
