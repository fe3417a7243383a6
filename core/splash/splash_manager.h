#pragma once
#include "engine/audio.h"
#include "engine/picture.h"
#include "engine/text.h"

// What makes this app one's own
std::string appName();
std::string appVersion();  ///< such as "1.0.0"
Picture appIcon();

/// The app's name in large letters, which jump up one after the other.
class NameInLetters : public Component {
public:
    COMPONENT(NameInLetters, Component, letter, colours)
    Ref<Object> letter;                ///< and a brighter one in front of it, so that it is as thick as a button
    std::vector<std::string> colours;  ///< by their names in the palette, in turns
    void created() override;
};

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
