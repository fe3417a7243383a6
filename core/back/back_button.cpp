/*
 * Makes a button leave its scene at the second tap. The first one arms it and starts a routine
 * that enlarges and lights it up and disarms it after three seconds; a tap before that goes
 * through leave. The derived classes supply the scene and the event.
 */
#include "core/back/back_button.h"

#include "core/ads/ad_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/group.h"

constexpr float restingAlpha = 0.6f;

Ref<Visual> BackButton::image() const {
    if (auto whole = get<Group>()) return whole;
    return get<Visual>();
}

void BackButton::rest() {
    isArmed = false;
    if (image()) image()->colour.a = restingAlpha;
}

void BackButton::tapOnButton() {
    playClick();
    if (isArmed) return leave();
    isArmed = true;
    waiting = run(waitForSecondTap());
}

Routine BackButton::waitForSecondTap() {
    motion::stopAll(this);
    scaleTo(this, 1.2f, 0.3f);
    if (image()) fade(image(), 1, 0.3f);
    co_await seconds(3);
    scaleTo(this, 1, 0.3f);
    rest();
}

void BackButton::disabled() {
    motion::stopAll(this);
    object().setLocalScale(1);
    rest();
}

void BackButton::leave() {
    // Otherwise the routine would wake up later and disarm a button that may have been tapped
    // anew.
    waiting.stop();
    destination.isEmpty() ? goToScene() : destination();
    // Called by hand, so that size, transparency and arming are back at once, before the scene has
    // gone.
    disabled();
    whenLeft()();
    if (hasAds()) AdManager::instance->showInterstitial();
}

void BackButton::goTo(const std::string& scene) {
    motion::stopEverything();
    AdManager::instance->hideBanner();
    GameManager::instance->goToScene(scene);
}

std::string menuOfGame() {
    auto& last = GameManager::instance->selectedSubmenuName;
    // A name outside this list, such as "Submenu/Cars" or an empty one, leads to the general menu.
    for (auto menu : {"0_SubMenuVehicle", "0_SubMenuCityGame", "0_SubmenuPetCare"})
        if (last == menu) return menu;
    return std::string(Constant::SUBMENU);
}

void DoubleTapToBack::goToScene() { goTo(menuOfGame()); }
void MenuBackButton::goToScene() { goTo("0_HomeScreen"); }
