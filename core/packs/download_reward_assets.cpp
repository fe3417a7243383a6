#include "core/packs/download_reward_assets.h"

#include <algorithm>

#include "core/game_manager/game_manager.h"
#include "core/links/content_server.h"
#include "engine/files.h"
#include "engine/log.h"

namespace {
constexpr const char* versionKey = "currentrewardbundelversion";
}  // namespace

void DownloadRewardAssetsAndScene::created() {
    if (instance.get() != this) return remove();
    for (auto& pack : packs()) filePaths.push_back(onContentServer(folder) + pack.name);
}

/// What is given away comes first.
std::vector<Bundle> DownloadRewardAssetsAndScene::packs() const {
    return {{"reward_data_and_prefabs", nibbleton_reward_version}, {"nibbleton_reward_scenes", nibbleton_reward_version}};
}

/// The record is saved first: should the app end in between, the next start finds the old version and does it again.
void DownloadRewardAssetsAndScene::started() {
    auto& game = *GameManager::instance;
    int version = static_cast<int>(nibbleton_reward_version);
    if (settings.get(versionKey, 0) != version) {
        game.gameData.isRewardAssetsDownloaded = false;
        game.SaveGameData();
        finishWriting();
        settings.set(versionKey, version);
    }
    if (cameWithTheApp()) game.gameData.isRewardAssetsDownloaded = true;
    after(2, &DownloadRewardAssetsAndScene::LoadAssetsAllTime);
}

bool DownloadRewardAssetsAndScene::cameWithTheApp() const {
    return onContentServer("").empty() && std::ranges::all_of(packs(), [](auto& pack) { return findPack(pack) != nullptr; });
}

void DownloadRewardAssetsAndScene::StartRewardAssetsDownload() {
    auto& game = *GameManager::instance;
    if (!isOnline()) return void(game.isDownloadStartedForReward = false);
    openPopUp();
    if (!std::exchange(game.isDownloadStartedForReward, true)) run(fetch());
}

void DownloadRewardAssetsAndScene::LoadAssetsAllTime() {
    auto& game = *GameManager::instance;
    if (game.gameData.isRewardAssetsDownloaded && !std::exchange(game.isDownloadStartedForReward, true)) run(fetch());
}

/// From the first pack that is not open.
Routine DownloadRewardAssetsAndScene::fetch() {
    while (phaseDownloadCounter < static_cast<int>(filePaths.size())) {
        Bundle bundle = packs().at(phaseDownloadCounter);
        PackFetch fetch(filePaths.at(phaseDownloadCounter), bundle);
        while (!fetch.isDone()) {
            showProgress(fetch.progress());
            co_await realSeconds(0.01f);
        }
        auto pack = fetch.pack();
        if (!pack) {
            GameManager::instance->isDownloadStartedForReward = false;
            log("the reward pack " + bundle.name + " could not be had: " + fetch.error());
            hasFailed();
            co_return;
        }
        addContent(pack);
        if (!std::exchange(isRequestResultAdded, true)) GameManager::instance->rewardGameAssetsBundleAssets = pack;
        showProgress(1);
        log("DownloadComplete");
        phaseDownloadCounter++;
    }
    complete();
}

void DownloadRewardAssetsAndScene::complete() {
    auto& game = *GameManager::instance;
    game.isDownloadStartedForReward = false;
    closePopUp();
    game.gameData.isRewardAssetsDownloaded = true;
    game.SaveGameData();
    OnRewardAssetsDownloadComplete();
}

// ---- The button on a reward game

void DestroyDownloadButton::started() {
    if (GameManager::instance->gameData.isRewardAssetsDownloaded) destroy();
}
void DestroyDownloadButton::enabled() {
    DownloadRewardAssetsAndScene::OnRewardAssetsDownloadComplete.listen(this, [this] { destroy(); });
}
void DestroyDownloadButton::disabled() { DownloadRewardAssetsAndScene::OnRewardAssetsDownloadComplete.forget(this); }
