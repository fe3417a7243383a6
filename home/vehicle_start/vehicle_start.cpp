#include "home/vehicle_start/vehicle_start.h"

#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/sound_manager/sound_manager.h"
#include "home/settings/settings_panel.h"

void VehicleStart::created() {
    if (instance.get() != this) return remove();
    SettingsPanel::onRate.listen(this, &VehicleStart::rateButtonClick);
}
void VehicleStart::started() { SoundManager::instance->playMusic(music, true); }

void VehicleStart::playButton() { GameManager::instance->goToScene("0_SubMenuVehicle"); }

void VehicleStart::settingsButton() {
    playClick();
    GrownUpPopup::instance->askThen([this] { settingsPanel->show(); });
}
