#include "home/sub_menu/new_submenu_manager.h"

#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/packs/download_reward_assets.h"
#include "core/player/constant.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "home/sub_menu/items.h"

void NewSubmenuManager::enabled() { SubmennuPopUpOpenerItem::popUpOpenEvent.listen(this, &NewSubmenuManager::OpenPopUP); }
void NewSubmenuManager::disabled() { SubmennuPopUpOpenerItem::popUpOpenEvent.forget(this); }

void NewSubmenuManager::started() {
    SoundManager::instance->PlayBackgroundMusic(bgClip, true);
    bool hasTreasures = std::ranges::any_of(treasures->allBelow<NeedsScene>(true), [](auto& one) { return one->isThere(); });
    chest->setShown(hasTreasures);
}

void NewSubmenuManager::open(Ref<Object> popUp) {
    popUp->show();
    Ref<Object> panel = popUp->child("Panel");
    panel->setLocalScale(0.3f);
    scaleTo(panel, 1, 0.3f).ease(Ease::backOut);
    SoundManager::instance->PlayButtonSound(0);
}

void NewSubmenuManager::OpenPopUP() { open(characterPopUp); }
void NewSubmenuManager::OpenTreasures() { open(treasures); }

void NewSubmenuManager::LoadRewardGame(std::string sceneName) {
    if (!GameManager::instance->gameData.isRewardAssetsDownloaded)
        DownloadRewardAssetsAndScene::instance->StartRewardAssetsDownload();
    else if (!GameManager::instance->disableClickOnScreen)
        GameManager::instance->LoadScene(sceneName, false);
    SoundManager::instance->PlayButtonSound(0);
}

void NewSubmenuManager::MoreAppsButtonClick() {
    GrownUpPopup::instance->AddOnParentAccessListener([] { GameManager::instance->MoreAppsButtonClick(); });
}

void NewSubmenuManager::YouTubeButtonClick() {
    GrownUpPopup::instance->AddOnParentAccessListener([] { GameManager::instance->YoutubeButtonClick(); });
    SoundManager::instance->PlayButtonSound(0);
}

void ChooseCharacterAndOpenScene::enabled() {
    SubmennuPopUpOpenerItem::sendSubmenuNameEvent.listen(this, &ChooseCharacterAndOpenScene::SetSceneName);
    choice->onChosen.listen(this, &ChooseCharacterAndOpenScene::open);
}
void ChooseCharacterAndOpenScene::disabled() {
    SubmennuPopUpOpenerItem::sendSubmenuNameEvent.forget(this);
    if (choice) choice->onChosen.forget(this);
}

void ChooseCharacterAndOpenScene::open(int id) {
    if (GameManager::instance->disableClickOnScreen) return;
    GameManager::instance->petCareCharacterId = id;
    GameManager::instance->LoadScene(sceneName, false);
}

void CameraPermission::enabled() {
    SubmenuCameraPermissionItem::CamerapermissionEvent.listen(this, &CameraPermission::CameraButtonClick);
}
void CameraPermission::disabled() { SubmenuCameraPermissionItem::CamerapermissionEvent.forget(this); }

void CameraPermission::CameraButtonClick(std::string name) {
    SceneName = std::move(name);
    SoundManager::instance->PlayButtonSound(0);
    question->ask({.right = "android.permission.CAMERA",
                   .ifDenied = "Camera Permission required to take a picture",
                   .ifDeniedForGood = "To give the permission go to app setting and enable camera permission",
                   .granted = [this] { CompleteTask(); }});
}

void CameraPermission::CompleteTask() {
    SoundManager::instance->PlayButtonSound();
    GameManager::instance->LoadScene(SceneName, false);
    Constant::isCameraSelected = true;
}
