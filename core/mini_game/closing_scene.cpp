#include "core/mini_game/closing_scene.h"

#include "core/ads/ad_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/mini_game/pop/pop_game.h"
#include "core/packs/game_packs.h"
#include "core/packs/pack_cover.h"
#include "core/packs/reward_packs.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/log.h"
#include "engine/touch.h"

void ClosingScene::created() {
    if (instance.get() != this) remove();
}

void ClosingScene::enabled() {
    CountsAsPopped::onAllGone.listen(this, &ClosingScene::onCompleteMiniGame);
    PopGame::onRelease.listen(this, [this] { showBackButton(CountsAsPopped::gone >= CountsAsPopped::all); });
    GamePacks::onSceneDownloadComplete.listen(this, &ClosingScene::onDownloadComplete);
}

void ClosingScene::disabled() {
    CountsAsPopped::onAllGone.forget(this);
    PopGame::onRelease.forget(this);
    GamePacks::onSceneDownloadComplete.forget(this);
    if (rewardCollectCanvas) rewardCollectCanvas->destroy();
}

void ClosingScene::started() {
    letEachFingerHold();
    AdManager::instance->hideBanner();
    auto& games = GameManager::instance->categoryGames;
    if (games.empty()) games = {object().scene().name};  // opened by itself, it follows itself
    randomOf(miniGames)->show();
    scaleTo(circleMask, 35, 2).after(1);
}

void ClosingScene::showBackButton(bool isShown) {
    for (auto& part : backButton) part->setShown(isShown);
}

void ClosingScene::onCompleteMiniGame() {
    showBackButton(true);
    auto& game = *GameManager::instance;
    if (!game.gameData.isRewardAssetsDownloaded) return void(after(1, &ClosingScene::gameOver));
    try {
        if (!RewardPacks::instance->gifts) throw std::runtime_error("the reward pack is not open");
        rewardCollectCanvas = copy(loadAsset(*RewardPacks::instance->gifts, "RewardCollectCanvas"), rewardParent);
    } catch (const std::exception& failure) {
        log(std::string("ERROR on mini game Complete: ") + failure.what());
        gameOver();
    }
}

// ---- The panel at the end

void ClosingScene::gameOver() {
    RateAndReview::instance->rateReview();
    ::play(kidsCheer);
    gameIndex = GameManager::instance->currentSceneIndex;
    showIcon(gameIndex, -220);
    if (gameIndex + 1 >= int(GameManager::instance->categoryGames.size())) gameIndex = -1;
    auto next = showIcon(gameIndex + 1, 220);
    still.emplace(GameManager::instance->worldLock);
    gameOverPanel->show();
    Vec2 size = gameOverPanel->localScale();
    gameOverPanel->setLocalScale(size * 0.5f);
    scaleTo(gameOverPanel, size, 0.4f).ease(Ease::backOut);
    if (next) run(lookForMissingPack(next));
}

Ref<Object> ClosingScene::showIcon(int index, float x) {
    std::string path = GameManager::instance->selectedSubmenuName + "/" + GameManager::instance->categoryGames.at(index);
    log(path);
    if (!templateExists(path)) return nullptr;
    auto icon = copy(objectTemplate(path), gameOverPanel);
    icon->setLocalScale(110);
    icon->setLocalPosition({x, 40});
    for (auto& collider : icon->allBelow<Collider>()) collider->setOn(false);  // the finger means the button below
    return icon;
}

/// The covers of packs that are on the device have gone away by then.
Routine ClosingScene::lookForMissingPack(Ref<Object> nextIcon) {
    co_await seconds(0.01f);
    if (auto cover = nextIcon->getBelow<PackCover>()) missingPack = cover->pack;
}

void ClosingScene::playAgain() { play(GameManager::instance->currentSceneIndex); }

void ClosingScene::playNext() {
    if (missingPack.empty()) return play(gameIndex + 1);
    GamePacks::instance->startDownload(missingPack);
}

/// The next tap on Next then loads the game.
void ClosingScene::onDownloadComplete(std::string bundle) {
    if (bundle == missingPack && GamePacks::instance->isUpToDate(bundle)) missingPack.clear();
}

/// Two fingers may tap both buttons; the first one counts.
void ClosingScene::play(int index) {
    const std::string& game = GameManager::instance->categoryGames.at(index);
    if (std::exchange(isLeavingScene, sceneExists(game))) return;
    hush(kidsCheer);
    playClick();
    GameManager::instance->goToScene(game);
    AdManager::instance->showInterstitial();
}

/// The device has no store that could ask, so the request ends at once and nothing is shown.
void RateAndReview::rateReview() { log("OpenRateReview"); }
void RateAndReview::created() {
    if (instance.get() != this) remove();
}
