#include "home/home_screen/doors.h"

#include "core/game_manager/game_manager.h"
#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "home/home_screen/scene_manager_nibbleton.h"

void IslandDoor::tapped() {
    if (sceneExists(destination())) return open();
    Ref<Object> door = wiggles ? wiggles : Ref<Object>(this);
    motion::finishAll(door);
    punchTurn(door, 4, 0.6f);
    SoundManager::instance->PlaySfxSound(AudioClip("boing-low"));
}

void DoorHint::frame() {
    bool isBusy = isPointerDown() || GameManager::instance->disableClickOnScreen || GameManager::instance->disableClickOnUI;
    waited = isBusy || waited > patience + length ? 0 : waited + frameSeconds();
    bool isDue = waited > patience;
    if (isDue == hand->isShown()) return;
    hand->setShown(isDue);
    if (isDue) hand->setPosition(findFirst<PlaySign>()->position());
}

void OnPlayButtonClick::open() {
    SceneManagerNibbleton::instance->OnPlayButtonClick(submenuName);
    GameManager::instance->selectedSubmenuName = submenuName;
}

std::string OnPlayButtonClickGotoNewSubmenu::destination() const { return std::string(Constant::SUBMENU); }

void OnPlayButtonClickGotoNewSubmenu::open() {
    SceneManagerNibbleton::instance->OnPlayButtonClick(destination());
    Constant::submenuIndex = submenuID;
}

void RewardDoor::open() { SceneManagerNibbleton::instance->LoadRewardGame(sceneName); }
