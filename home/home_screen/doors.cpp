#include "home/home_screen/doors.h"

#include "core/game_manager/game_manager.h"
#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "home/home_screen/scene_manager_nibbleton.h"

void IslandDoor::tapped() {
    if (leadsSomewhere()) return open();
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
    if (!isDue) return;
    constexpr float lowest = -3, fromAbove = 130;
    Vec2 door = findFirst<PlaySign>()->position();
    hand->setPosition(door);
    hand->setTurn(door.y < lowest ? fromAbove : 0);
}

void OnPlayButtonClick::open() {
    SceneManagerNibbleton::instance->OnPlayButtonClick(submenuName);
    GameManager::instance->selectedSubmenuName = submenuName;
}

void OnPlayButtonClickGotoNewSubmenu::open() {
    SceneManagerNibbleton::instance->OnPlayButtonClick(std::string(Constant::SUBMENU));
    Constant::submenuIndex = submenuID;
}

bool RewardDoor::leadsSomewhere() const { return !GameManager::instance->gameData.isRewardAssetsDownloaded || sceneExists(sceneName); }
void RewardDoor::open() { SceneManagerNibbleton::instance->LoadRewardGame(sceneName); }
