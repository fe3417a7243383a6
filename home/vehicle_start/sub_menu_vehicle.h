#pragma once
#include "core/grown_ups/rate_us.h"

/// The garage door before the games with cars.
class SubMenuVehicle : public RateUsManager {
public:
    MANAGER(SubMenuVehicle, RateUsManager, settingsPanel, music)
    OPERATIONS(SubMenuVehicle, playButton, settingsButton)
    Ref<Object> settingsPanel;
    AudioClip music;

    void playButton();
    void settingsButton();
    void created() override;
    void started() override;
};
