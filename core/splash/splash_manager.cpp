#include "core/splash/splash_manager.h"

#include "core/game_manager/game_manager.h"
#include "core/permissions/permissions.h"
#include "core/sound_manager/sound_manager.h"

std::string appVersion() { return APP_VERSION; }
Picture appIcon() { return Picture("dara:head+happy 0.88"); }

void SplashManager::started() {
    play(tune);
    run(welcome());
}

Routine SplashManager::welcome() {
    versionText->text = "v" + appVersion();
    co_await seconds(4);
    loading->show();
    requestNotificationPermission();
    co_await seconds(0.1f);
    openScene("0_HomeScreen");
}

void SplashManager::requestNotificationPermission() { requestPermission("android.permission.POST_NOTIFICATIONS", {}); }
