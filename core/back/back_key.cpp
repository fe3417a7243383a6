/*
 * Lists the pop-ups that are shown, and lets the back key close the last of them before it does
 * anything else. They enter and leave the list in enabled and disabled, so it is right however
 * they are shown or hidden.
 */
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
    if (!isWorking()) return;
    // Erasing first keeps it from being listed twice. One that is already hidden must not come
    // back, as its disabled has run and would not take it out again.
    std::erase(allOpen, this);
    allOpen.push_back(this);
}

void PopUp::enabled() {
    allOpen.push_back(this);
    passOverQuickTaps();
}
void PopUp::disabled() {
    std::erase(allOpen, this);
    passOverQuickTaps();
}

void BackKey::enabled() { onBackKey.listen(this, &BackKey::goBack); }
void BackKey::disabled() { onBackKey.forget(this); }

bool BackKey::closeLastPopUp() {
    if (PopUp::allOpen.empty()) return areQuickTapsPassedOver();
    auto last = PopUp::allOpen.back();
    // Taken out before it closes, so that another press meets the next one below, even if this one
    // takes its time.
    PopUp::allOpen.pop_back();
    passOverQuickTaps();  // some close slowly
    last->closing.isEmpty() ? last->hide() : last->closing();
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
