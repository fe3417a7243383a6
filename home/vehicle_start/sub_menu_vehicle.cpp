#include "home/vehicle_start/sub_menu_vehicle.h"

#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/sound_manager/sound_manager.h"
#include "home/settings/settings_panel.h"

void SubMenuVehicle::created() {
    if (instance.get() != this) return remove();
    SettingsPanel::onRate.listen(this, &SubMenuVehicle::RateButtonClick);
}
void SubMenuVehicle::started() { SoundManager::instance->PlayBackgroundMusic(bgClip, true); }

void SubMenuVehicle::PlayBtn() { GameManager::instance->LoadScene("0_SubMenuVehicle", false); }

void SubMenuVehicle::SettingsBtn() {
    SoundManager::instance->PlayButtonSound();
    GrownUpPopup::instance->AddOnParentAccessListener([this] { settingsPanel->show(); });
}
void SubMenuVehicle::SettingClose() {
    SoundManager::instance->PlayButtonSound();
    settingsPanel->hide();
}
