#include "core/packs/reward_packs.h"

#include <algorithm>

#include "core/game_manager/game_manager.h"
#include "core/links/content_server.h"
#include "engine/files.h"
#include "engine/log.h"

namespace {
constexpr const char* versionKey = "currentrewardbundelversion";
}  // namespace

void RewardPacks::created() {
    if (instance.get() != this) return remove();
    for (auto& pack : packs()) filePaths.push_back(onContentServer(folder) + pack.name);
}

/// What is given away comes first.
std::vector<PackVersion> RewardPacks::packs() const {
    return {{"reward_data_and_prefabs", nibbletonRewardVersion}, {"nibbleton_reward_scenes", nibbletonRewardVersion}};
}

/// The record is saved first: should the app end in between, the next start finds the old version and does it again.
void RewardPacks::started() {
    auto& game = *GameManager::instance;
    int version = static_cast<int>(nibbletonRewardVersion);
    if (settings.get(versionKey, 0) != version) {
        game.gameData.isRewardAssetsDownloaded = false;
        game.saveGameData();
        finishWriting();
        settings.set(versionKey, version);
    }
    bool& areHere = game.gameData.isRewardAssetsDownloaded;
    areHere = areOnDevice() && (areHere || !hasContentServer());  // lost ones can be fetched again
    after(2, &RewardPacks::loadAssetsAllTime);
}

bool RewardPacks::areOnDevice() const {
    return std::ranges::all_of(packs(), [](auto& pack) { return findPack(pack) != nullptr; });
}

bool RewardPacks::canBeFetched() { return !GameManager::instance->gameData.isRewardAssetsDownloaded && hasContentServer(); }

void RewardPacks::startRewardAssetsDownload() {
    if (!isOnline()) return void(isDownloading = false);
    openPopUp();
    if (!std::exchange(isDownloading, true)) run(fetch());
}

void RewardPacks::loadAssetsAllTime() {
    if (GameManager::instance->gameData.isRewardAssetsDownloaded && !std::exchange(isDownloading, true)) run(fetch());
}

/// From the first pack that is not open.
Routine RewardPacks::fetch() {
    while (phaseDownloadCounter < static_cast<int>(filePaths.size())) {
        PackVersion bundle = packs().at(phaseDownloadCounter);
        PackFetch fetch(filePaths.at(phaseDownloadCounter), bundle);
        while (!fetch.isDone()) {
            showProgress(fetch.progress());
            co_await realSeconds(0.01f);
        }
        auto pack = fetch.pack();
        if (!pack) {
            isDownloading = false;
            log("the reward pack " + bundle.name + " could not be had: " + fetch.problem());
            hasFailed(fetch);
            co_return;
        }
        addContent(pack);
        if (!gifts) gifts = pack;
        showProgress(1);
        log("DownloadComplete");
        phaseDownloadCounter++;
    }
    complete();
}

void RewardPacks::complete() {
    auto& game = *GameManager::instance;
    isDownloading = false;
    closePopUp();
    game.gameData.isRewardAssetsDownloaded = true;
    game.saveGameData();
    onRewardAssetsDownloadComplete();
}

// ---- The button on a reward game

void RewardDownloadButton::started() {
    if (GameManager::instance->gameData.isRewardAssetsDownloaded) destroy();
}
void RewardDownloadButton::enabled() {
    RewardPacks::onRewardAssetsDownloadComplete.listen(this, [this] { destroy(); });
}
void RewardDownloadButton::disabled() { RewardPacks::onRewardAssetsDownloadComplete.forget(this); }
