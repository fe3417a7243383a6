/*
 * Supplies the app's name, version and icon, and runs the opening: a tune, the name in jumping
 * letters, and a timed routine that ends in the home scene. The letters and the routine run
 * independently of each other.
 */
#include "core/splash/splash_manager.h"

#include "core/game_manager/game_manager.h"
#include "core/permissions/permissions.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/game.h"
#include "engine/palette.h"

std::string appName() { return "Nibbleton"; }
std::string appVersion() { return APP_VERSION; }
Picture appIcon() { return Picture("dara:head+happy 0.88"); }

void NameInLetters::created() {
    const std::string name = appName();
    // In UTF-8 the later bytes of a letter begin with the bits 10. An é is C3 A9: A9 & C0 gives
    // 80, so both bytes are kept together as one letter.
    auto isInside = [&](size_t i) { return i < name.size() && (name[i] & 0xc0) == 0x80; };  // of a letter of several bytes
    int count = 0;
    for (size_t start = 0, end = 0; start < name.size(); start = end, count++) {
        for (end = start + 1; isInside(end);) end++;
        // The colours begin again when they run out, so at least one must be set.
        auto& tone = colours.at(count % colours.size());
        auto write = [&](const Ref<Object>& on, const std::string& shade) {
            on->get<Text>()->text = name.substr(start, end - start);
            on->get<Text>()->colour = colour(tone + shade);
        };
        auto one = copy(letter, this);
        write(one, "-dark");
        write(one->child(0), "");
        // Starts are 0.09 seconds apart: the first letter comes after 0.2 seconds, the third after
        // 0.38.
        after(0.2f + 0.09f * static_cast<float>(count), [one] { one->get<Animator>()->play("come"); });
    }
}

void SplashManager::started() {
    play(tune);
    run(welcome());
}

Routine SplashManager::welcome() {
    versionText->text = "v" + appVersion();
    co_await seconds(4);
    loading->show();
    requestNotificationPermission();
    // Leaves a few frames for the loading picture to appear before the scene is changed.
    co_await seconds(0.1f);
    openScene("0_HomeScreen");
}

// The answer goes to an empty callback, so nothing depends on it.
void SplashManager::requestNotificationPermission() { requestPermission("android.permission.POST_NOTIFICATIONS", {}); }
