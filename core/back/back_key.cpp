#include "core/back/back_key.h"

#include "core/back/back_button.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/game.h"
#include "engine/interface/button.h"

void PopUp::Open() {
    SoundManager::instance->PlayButtonSound(0);
    show();
}
void PopUp::Close() {
    SoundManager::instance->PlayButtonSound(0);
    hide();
}
void PopUpCloser::created() {
    get<Button>()->onTap.add(this, [this] { object().getAbove<PopUp>()->Close(); });
}

void UnlocksWorld::disabled() {
    if (GameManager::instance) GameManager::instance->disableClickOnScreen = false;
}

void PopUp::enabled() { BaseSystemBackButtonHandeler::addPopUpEvent(&object()); }
void PopUp::disabled() { BaseSystemBackButtonHandeler::removePopUpEvent(&object()); }

void BaseSystemBackButtonHandeler::enabled() {
    addPopUpEvent.listen(this, &BaseSystemBackButtonHandeler::AddPopUp);
    removePopUpEvent.listen(this, &BaseSystemBackButtonHandeler::RemovePopUp);
    onBackKey.listen(this, &BaseSystemBackButtonHandeler::DoWorkAsNeeded);
}

void BaseSystemBackButtonHandeler::disabled() {
    addPopUpEvent.forget(this);
    removePopUpEvent.forget(this);
    onBackKey.forget(this);
}

void BaseSystemBackButtonHandeler::AddPopUp(Ref<Object> popup) { activePopUps.push_back(popup); }

void BaseSystemBackButtonHandeler::RemovePopUp(Ref<Object> popup) {
    auto found = std::find(activePopUps.begin(), activePopUps.end(), popup);
    if (found != activePopUps.end()) activePopUps.erase(found);
}

bool BaseSystemBackButtonHandeler::closeLastPopUp() {
    if (activePopUps.empty()) return false;
    auto last = activePopUps.back();
    activePopUps.pop_back();
    auto popUp = last->get<PopUp>();
    bool hasOwnWay = popUp && !popUp->closing.isEmpty();
    hasOwnWay ? popUp->closing() : last->hide();
    return true;
}

void GamePlaySystemBackButtonHandeler::DoWorkAsNeeded() {
    if (!closeLastPopUp()) GameManager::instance->LoadScene(previousSceneName.empty() ? menuOfGame() : previousSceneName, false);
}

void HomeScreenSystemBackButtonHandeler::DoWorkAsNeeded() {
    if (closeLastPopUp()) return;
    SoundManager::instance->PlayButtonSound();
    quitGamePop->show();
}
