#pragma once
#include "core/grown_ups/rate_us.h"
#include "engine/event.h"

/// The garage door before the games with cars.
class SubMenuVehicle : public RateUsManager {
public:
    MANAGER(SubMenuVehicle, RateUsManager, settingsPanel, bgClip)
    OPERATIONS(SubMenuVehicle, PlayBtn, SettingsBtn, SettingClose, LocalizedEvent)
    Ref<Object> settingsPanel;
    AudioClip bgClip;
    Event<> setLocalized;  ///< texts have to be shown anew

    void PlayBtn();
    void SettingsBtn();
    void SettingClose();
    void LocalizedEvent() { setLocalized(); }
    void created() override;
    void started() override;
};
