#pragma once
#include "engine/text.h"

/// The first thing a child sees. After a moment it leads to the home screen.
class SplashManager : public Component {
public:
    COMPONENT(SplashManager, Component, versionTxt, loading)
    Ref<Text> versionTxt;
    Ref<Object> loading;

    static void RequestNotificationPermission();
    void started() override;

private:
    Routine welcome();
};
