#pragma once
#include "engine/audio.h"
#include "engine/event.h"
#include "engine/object.h"

/// The garage door before the games with cars.
class SubMenuVehicle : public Manager {
public:
    MANAGER(SubMenuVehicle, Manager, settingsPanel, bgClip)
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
