#include "core/back/back_key.h"

#include "core/back/back_button.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/game.h"
#include "engine/interface/button.h"
#include "engine/touch.h"

void PopUp::open() {
    playClick();
    show();
}
void PopUp::close() {
    playClick();
    hide();
}
void PopUpCloser::created() {
    get<Button>()->onTap.add(this, [this] { object().getAbove<PopUp>()->close(); });
}

void LocksWorld::enabled() { lock.emplace(GameManager::instance->worldLock); }

void PopUp::stay() {
    BackKey::removePopUpEvent(&object());
    BackKey::addPopUpEvent(&object());
}

void PopUp::enabled() {
    BackKey::addPopUpEvent(&object());
    passOverQuickTaps();
}
void PopUp::disabled() {
    BackKey::removePopUpEvent(&object());
    passOverQuickTaps();
}

void BackKey::enabled() {
    addPopUpEvent.listen(this, &BackKey::addPopUp);
    removePopUpEvent.listen(this, &BackKey::removePopUp);
    onBackKey.listen(this, &BackKey::goBack);
}

void BackKey::disabled() {
    addPopUpEvent.forget(this);
    removePopUpEvent.forget(this);
    onBackKey.forget(this);
}

void BackKey::addPopUp(Ref<Object> popup) { activePopUps.push_back(popup); }

void BackKey::removePopUp(Ref<Object> popup) {
    auto found = std::find(activePopUps.begin(), activePopUps.end(), popup);
    if (found != activePopUps.end()) activePopUps.erase(found);
}

bool BackKey::closeLastPopUp() {
    if (activePopUps.empty()) return areQuickTapsPassedOver();
    auto last = activePopUps.back();
    activePopUps.pop_back();
    passOverQuickTaps();  // some close slowly
    auto popUp = last->get<PopUp>();
    bool hasOwnWay = popUp && !popUp->closing.isEmpty();
    hasOwnWay ? popUp->closing() : last->hide();
    return true;
}

void GameBackKey::goBack() {
    if (closeLastPopUp()) return;
    if (!leaving.isEmpty()) return leaving();
    GameManager::instance->goToScene(previousSceneName.empty() ? menuOfGame() : previousSceneName);
}

void HomeBackKey::goBack() {
    if (closeLastPopUp()) return;
    playClick();
    quitGamePop->show();
}
