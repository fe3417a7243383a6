#pragma once
#include "engine/audio.h"
#include "engine/picture.h"
#include "engine/text.h"

/// Of this app, such as "1.0".
std::string appVersion();
/// What the system shows for it.
Picture appIcon();

/// The first thing a child sees. After a moment it leads to the home screen.
class SplashManager : public Component {
public:
    COMPONENT(SplashManager, Component, versionText, loading, tune)
    Ref<Text> versionText;
    Ref<Object> loading;
    AudioClip tune;

    static void requestNotificationPermission();
    void started() override;

private:
    Routine welcome();
};
