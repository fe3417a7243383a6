#pragma once
#include "core/grown_ups/rate_us.h"
#include "engine/event.h"

/// The garage door before the games with cars.
class SubMenuVehicle : public RateUsManager {
public:
    MANAGER(SubMenuVehicle, RateUsManager, settingsPanel, music)
    OPERATIONS(SubMenuVehicle, playButton, settingsButton, settingClose, localizedEvent)
    Ref<Object> settingsPanel;
    AudioClip music;
    Event<> setLocalized;  ///< texts have to be shown anew

    void playButton();
    void settingsButton();
    void settingClose();
    void localizedEvent() { setLocalized(); }
    void created() override;
    void started() override;
};
