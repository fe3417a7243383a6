#include "home/sub_menu/category_menu.h"

#include "core/game_manager/game_manager.h"
#include "core/packs/reward_packs.h"
#include "core/player/constant.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"

namespace {
constexpr float folded = 0.3f;  ///< the scale at which a pop-up comes and goes
}

void CategoryMenu::started() {
    SoundManager::instance->playMusic(music, true);
    bool hasTreasures = std::ranges::any_of(treasures->allBelow<NeedsScene>(true), [](auto& one) { return one->isThere(); });
    chest->setShown(hasTreasures);
    petChoice->onChosen.listen(this, &CategoryMenu::playWith);
}

void CategoryMenu::open(Ref<Object> popUp) {
    popUp->show();
    Ref<Object> panel = popUp->child("Panel");
    panel->setLocalScale(folded);
    scaleTo(panel, 1, 0.3f).ease(Ease::backOut);
    playClick();
}

void CategoryMenu::closePopUp() {
    playClick();
    Ref<Object> popUp = treasures->isShown() ? treasures : petChoice->object().parent();
    scaleTo(popUp->child("Panel"), folded, 0.2f).ease(Ease::backIn).then([popUp] { popUp->hide(); });
}

void CategoryMenu::openTreasures() { open(treasures); }

void CategoryMenu::loadRewardGame(std::string sceneName) {
    if (!GameManager::instance->gameData.isRewardAssetsDownloaded)
        RewardPacks::instance->startRewardAssetsDownload();
    else if (!GameManager::instance->worldLock)
        GameManager::instance->goToScene(sceneName);
    playClick();
}

void CategoryMenu::choosePetFor(const std::string& game) {
    petGame = game;
    open(petChoice->object().parent());
}

void CategoryMenu::playWith(int pet) {
    if (GameManager::instance->worldLock) return;
    chosenPet = pet;
    GameManager::instance->goToScene(petGame);
}

void CategoryMenu::askForCamera(const std::string& game) {
    playClick();
    auto open = [game] {
        playClick();
        GameManager::instance->goToScene(game);
        Constant::isCameraSelected = true;
    };
    cameraQuestion->ask({.right = "android.permission.CAMERA",
                         .ifDenied = "Camera Permission required to take a picture",
                         .ifDeniedForGood = "To give the permission go to app setting and enable camera permission",
                         .granted = open});
}
