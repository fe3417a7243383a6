#include "core/packs/reward_packs.h"

#include <algorithm>

#include "core/game_manager/game_manager.h"
#include "core/links/content_server.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "engine/while.h"

void RewardPacks::created() {
    if (instance.get() != this) return remove();
    for (auto& pack : packs()) filePaths.push_back(onContentServer(folder) + pack.name);
}

/// What is given away comes first.
std::vector<PackVersion> RewardPacks::packs() const {
    return {{"reward_data_and_prefabs", nibbletonRewardVersion}, {"nibbleton_reward_scenes", nibbletonRewardVersion}};
}

/// Earlier versions of the app read that setting.
void RewardPacks::started() {
    settings.set("currentrewardbundelversion", static_cast<int>(nibbletonRewardVersion));
    GameManager::instance->gameData.isRewardAssetsDownloaded = areOnDevice();  // one can get lost, or be too old for this app
    after(2, &RewardPacks::loadAssetsAllTime);
}

bool RewardPacks::areOnDevice() const {
    return std::ranges::all_of(packs(), [](auto& pack) { return findPack(pack) != nullptr; });
}

bool RewardPacks::canBeFetched() { return !GameManager::instance->gameData.isRewardAssetsDownloaded && hasContentServer(); }

void RewardPacks::startRewardAssetsDownload() {
    if (!checkOnline()) return;
    openPopUp();
    if (!isDownloading) run(fetch());
}

void RewardPacks::loadAssetsAllTime() {
    if (GameManager::instance->gameData.isRewardAssetsDownloaded && !isDownloading) run(fetch());
}

/// From the first pack that is not open.
Routine RewardPacks::fetch() {
    While downloading(isDownloading);
    while (phaseDownloadCounter < static_cast<int>(filePaths.size())) {
        PackVersion bundle = packs().at(phaseDownloadCounter);
        PackFetch fetch(filePaths.at(phaseDownloadCounter), bundle);
        while (!fetch.isDone()) {
            showProgress(fetch.progress());
            co_await realSeconds(0.01f);
        }
        auto pack = fetch.pack();
        if (!pack) {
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
