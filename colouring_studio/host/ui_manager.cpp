#include "colouring_studio/host/ui_manager.h"

#include "colouring_studio/host/game_initializer.h"
#include "colouring_studio/host/mini_game_manager.h"
#include "core/ads/ad_manager.h"
#include "core/sound_manager/sound_manager.h"

namespace colouring_studio {

void DoubleTapToBack::LoadScene() { UIManager::instance->OnBackButtonClicked(); }

void StudioBackKey::DoWorkAsNeeded() {
    bool isMenu = GameSceneManager::instance->currentMode == GameMode::Menu;  // which has its own way back
    if (!isMenu && !closeLastPopUp()) UIManager::instance->OnBackButtonClicked();
}

void UIManager::created() {
    CommonCallbacks::OnGameModeChanged.listen(this, [this](GameMode mode) { show(mode != GameMode::Menu); });
    CommonCallbacks::OnResumeGameplayRequested.listen(this, [this] { show(true); });
    MiniGameManager::OnEndGameRequested.listen(this, [] { GameplayManager::instance->DisableAllItemInteractions(); });
    MiniGameManager::OnMinigameComplete.listen(this, &UIManager::ShowGameWinPopup);
}

void UIManager::show(bool isBackShown) {
    backButton->setShown(isBackShown);
    winPopup->hide();
}

/// A second tap while the scenes change is not heard, so nobody is thrown out of two at once.
void UIManager::OnBackButtonClicked() {
    auto& scenes = *GameSceneManager::instance;
    if (scenes.isChanging()) return;
    SoundManager::instance->PlaySfxSound(std::string("CharacterButton"));
    if (scenes.currentMode == GameMode::Gameplay) CommonCallbacks::OnMinigameQuitted();
    if (scenes.currentMode != GameMode::QuickDraw) AdManager::instance->Showinterstitial();
    CommonCallbacks::OnGameModeChangeRequested(GameMode::Menu);
}

void UIManager::ShowGameWinPopup(GameCategory category) {
    play(winSound);
    backButton->hide();
    trophyImage->picture = GameSceneManager::instance->dataOf(category).trophySprite;
    for (auto& old : winner->children()) old->destroy();
    bool isWide = !PlayerVariableSO::value->thing.empty() || category == GameCategory::Underwater;
    winner->setLocalScale(isWide ? 1 : 1.45f);
    createObject("Model", winner)->add<CharacterModel>()->Play("dance");
    winPopup->show();
    copyAt(objectTemplate("core/effects/confetti"), winPopup->position() + Vec2{0, 5.4f});
}

}  // namespace colouring_studio
