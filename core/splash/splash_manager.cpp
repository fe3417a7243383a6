#include "core/splash/splash_manager.h"

#include "core/permissions/permissions.h"

void SplashManager::started() { run(welcome()); }

Routine SplashManager::welcome() {
    versionTxt->text = "v" APP_VERSION;
    co_await seconds(4);
    loading->show();
    RequestNotificationPermission();
    co_await seconds(0.1f);
    openScene("0_HomeScreen");
}

void SplashManager::RequestNotificationPermission() { requestPermission("android.permission.POST_NOTIFICATIONS", {}); }
