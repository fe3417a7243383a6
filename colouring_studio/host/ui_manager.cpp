#include "colouring_studio/host/ui_manager.h"

#include "colouring_studio/host/game_scene_manager.h"
#include "colouring_studio/host/studio_game_manager.h"
#include "core/ads/ad_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace colouring_studio {

void StudioBackButton::goToScene() { UIManager::instance->goBack(); }

void StudioBackKey::goBack() {
    bool isMenu = GameSceneManager::instance->currentMode == GameMode::menu;  // which has its own way back
    if (!isMenu && !closeLastPopUp()) UIManager::instance->goBack();
}

void UIManager::created() {
    StudioEvents::onGameModeChanged.listen(this, [this](GameMode mode) { show(mode != GameMode::menu); });
    StudioEvents::onResumeGameplayRequested.listen(this, [this] { show(true); });
    StudioGameManager::onEndGameRequested.listen(this, [] { QuickDrawManager::instance->endGame(); });
    StudioGameManager::onMiniGameComplete.listen(this, &UIManager::showTrophy);
}

/// What was meant for the scene before does not count in this one: neither the taps of a finger that goes on tapping nor a first
/// one on the way back, which forgets it when it is hidden for a moment.
void UIManager::show(bool isBackShown) {
    passOverQuickTaps();
    backButton->hide();
    backButton->setShown(isBackShown);
    winPopup->hide();
}

/// A second tap while the scenes change is not heard, so nobody is thrown out of two at once.
void UIManager::goBack() {
    auto& scenes = *GameSceneManager::instance;
    if (scenes.isChanging()) return;
    SoundManager::instance->playSound(std::string("CharacterButton"));
    if (scenes.currentMode == GameMode::gameplay) StudioEvents::onMiniGameQuit();
    if (scenes.currentMode != GameMode::quickDraw) AdManager::instance->showInterstitial();
    StudioEvents::onGameModeChangeRequested(GameMode::menu);
}

void UIManager::showTrophy(GameCategory category) {
    play(winSound);
    backButton->hide();
    trophyImage->picture = GameSceneManager::instance->dataOf(category).trophySprite;
    for (auto& old : winner->children()) old->destroy();
    bool isWide = !ChosenCharacter::value->thing.empty() || category == GameCategory::underwater;
    winner->setLocalScale(isWide ? 1 : 1.45f);
    createObject("Model", winner)->add<CharacterModel>()->play("dance");
    winPopup->show();
    run(offerWayOut());
}

/// Who has won by tapping or holding on does not leave by that: the button answers when the finger has rested, though it does not
/// wait for ever.
Routine UIManager::offerWayOut() {
    constexpr float rest = 0.35f, atMost = 4;
    auto button = exitButton->get<Collider>();
    button->setOn(false);
    for (float rested = 0, seen = 0; rested < rest && seen < atMost; seen += frameLength) {
        co_await nextFrame();
        rested = playingFingers().empty() && !areQuickTapsPassedOver() ? rested + frameLength : 0;
    }
    button->setOn(true);
}

}  // namespace colouring_studio
