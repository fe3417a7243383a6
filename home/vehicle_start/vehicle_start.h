#pragma once
#include "core/grown_ups/rate_us.h"

/// The garage door before the games with cars.
class VehicleStart : public RateUsManager {
public:
    MANAGER(VehicleStart, RateUsManager, settingsPanel, music)
    OPERATIONS(VehicleStart, playButton, settingsButton)
    Ref<Object> settingsPanel;
    AudioClip music;

    void playButton();
    void settingsButton();
    void created() override;
    void started() override;
};
