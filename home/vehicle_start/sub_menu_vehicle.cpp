#include "home/vehicle_start/sub_menu_vehicle.h"

#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/sound_manager/sound_manager.h"
#include "home/settings/settings_panel.h"

void SubMenuVehicle::created() {
    if (instance.get() != this) return remove();
    SettingsPanel::onRate.listen(this, &SubMenuVehicle::rateButtonClick);
}
void SubMenuVehicle::started() { SoundManager::instance->playMusic(music, true); }

void SubMenuVehicle::playButton() { GameManager::instance->goToScene("0_SubMenuVehicle"); }

void SubMenuVehicle::settingsButton() {
    playClick();
    GrownUpPopup::instance->askThen([this] { settingsPanel->show(); });
}
