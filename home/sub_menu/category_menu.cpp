#include "home/sub_menu/category_menu.h"

#include "core/game_manager/game_manager.h"
#include "core/packs/reward_packs.h"
#include "core/pet/chosen_pet.h"
#include "core/player/constant.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "home/sub_menu/items.h"

void CategoryMenu::enabled() { PetGameItem::popUpOpenEvent.listen(this, &CategoryMenu::openPopUp); }
void CategoryMenu::disabled() { PetGameItem::popUpOpenEvent.forget(this); }

void CategoryMenu::started() {
    SoundManager::instance->playMusic(music, true);
    bool hasTreasures = std::ranges::any_of(treasures->allBelow<NeedsScene>(true), [](auto& one) { return one->isThere(); });
    chest->setShown(hasTreasures);
}

void CategoryMenu::open(Ref<Object> popUp) {
    popUp->show();
    Ref<Object> panel = popUp->child("Panel");
    panel->setLocalScale(0.3f);
    scaleTo(panel, 1, 0.3f).ease(Ease::backOut);
    SoundManager::instance->playButtonSound(0);
}

void CategoryMenu::openPopUp() { open(characterPopUp); }
void CategoryMenu::openTreasures() { open(treasures); }

void CategoryMenu::loadRewardGame(std::string sceneName) {
    if (!GameManager::instance->gameData.isRewardAssetsDownloaded)
        RewardPacks::instance->startRewardAssetsDownload();
    else if (!GameManager::instance->worldLock)
        GameManager::instance->goToScene(sceneName, false);
    SoundManager::instance->playButtonSound(0);
}

void ChooseCharacterAndOpenScene::enabled() {
    PetGameItem::sendSubmenuNameEvent.listen(this, &ChooseCharacterAndOpenScene::setSceneName);
    choice->onChosen.listen(this, &ChooseCharacterAndOpenScene::open);
}
void ChooseCharacterAndOpenScene::disabled() {
    PetGameItem::sendSubmenuNameEvent.forget(this);
    if (choice) choice->onChosen.forget(this);
}

void ChooseCharacterAndOpenScene::open(int id) {
    if (GameManager::instance->worldLock) return;
    chosenPet = id;
    GameManager::instance->goToScene(sceneName, false);
}

void CameraPermission::enabled() { CameraGameItem::cameraPermissionEvent.listen(this, &CameraPermission::cameraButtonClick); }
void CameraPermission::disabled() { CameraGameItem::cameraPermissionEvent.forget(this); }

void CameraPermission::cameraButtonClick(std::string name) {
    sceneName = std::move(name);
    SoundManager::instance->playButtonSound(0);
    question->ask({.right = "android.permission.CAMERA",
                   .ifDenied = "Camera Permission required to take a picture",
                   .ifDeniedForGood = "To give the permission go to app setting and enable camera permission",
                   .granted = [this] { completeTask(); }});
}

void CameraPermission::completeTask() {
    SoundManager::instance->playButtonSound();
    GameManager::instance->goToScene(sceneName, false);
    Constant::isCameraSelected = true;
}
