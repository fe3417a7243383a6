/*
 * Shows the version at the start and opens the submenu two seconds later, without any input.
 */
#include "core/splash/first_splash.h"

#include "core/player/constant.h"
#include "core/splash/splash_manager.h"

void FirstSplash::started() {
    version->text = "V-" + appVersion();
    after(2, [] { openScene(std::string(Constant::SUBMENU)); });
}
