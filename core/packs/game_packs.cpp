/*
 * Opens the packs of games on the device one after the other and fetches missing ones through the
 * same path. `created` collects the wanted packs whose files are found; `begin` then starts a
 * chain in which `loadDownloadedBundle` runs `fetch`, `fetch` ends in `complete`, and `complete`
 * asks for the next. A pack that a child asked for goes through `fetch` and `complete` too.
 * `isDownloading` keeps `begin` and `startDownload` from starting a second fetch beside a running
 * one.
 */
#include "core/packs/game_packs.h"

#include <algorithm>

#include "core/game_manager/game_manager.h"
#include "core/links/content_server.h"
#include "engine/log.h"

namespace {

int indexOf(const std::vector<PackVersion>& bundles, const std::string& name) {
    auto found = std::ranges::find(bundles, name, &PackVersion::name);
    return found == bundles.end() ? -1 : static_cast<int>(found - bundles.begin());
}

}  // namespace

/// The device itself tells what it has: a pack can get lost or damaged, and so can the list of what was fetched.
void GamePacks::created() {
    if (instance.get() != this) return remove();
    baseURL = onContentServer(folder);
    for (auto& bundle : bundlePaths)
        if (findPack(bundle)) installedPacks.push_back(bundle);
}

int GamePacks::getBundleIndex(const std::string& name) const { return indexOf(bundlePaths, name); }
int GamePacks::getLoadedBundleIndex(const std::string& name) const { return indexOf(installedPacks, name); }

uint32_t GamePacks::getBundleVersion(const std::string& name) const {
    int index = getBundleIndex(name);
    return index < 0 ? 0 : bundlePaths[index].version;
}

// ---- Opening what is on the device

/// A quick child can have asked for a pack before.
Routine GamePacks::begin() {
    co_await seconds(2);
    co_await until([this] { return !isDownloading; });
    loadDownloadedBundle();
}

void GamePacks::loadDownloadedBundle() {
    // With two packs, 0 and 1 are opened, 2 ends the pass, and 3 returns at once. A pack fetched
    // later makes the count 3, so the next call ends the pass again and does not open it twice.
    int count = static_cast<int>(installedPacks.size()), next = phaseDownloadCounter++;
    if (next > count) return;
    if (next == count) {
        isDownloading = false;
        GameManager::instance->gameData.dontDownloadScene = true;
        GameManager::instance->saveGameData();
        return closePopUp();
    }
    showProgress(0);
    run(fetch(installedPacks[next]));
}

// ---- Fetching

void GamePacks::startDownload(const std::string& bundleName) {
    openPopUp();
    if (!isDownloading) run(fetch({bundleName, getBundleVersion(bundleName)}));
}

// Takes its own copy, since the routine outlives the call and `installedPacks` may move its
// entries meanwhile.
Routine GamePacks::fetch(PackVersion bundle) {
    isDownloading = true;
    PackFetch fetch(baseURL + bundle.name, bundle);
    while (!fetch.isDone()) {
        showProgress(fetch.progress());
        co_await realSeconds(0.01f);
    }
    if (auto pack = fetch.pack()) {
        showProgress(1);
        addContent(pack);
        complete(bundle);
    } else {
        isDownloading = false;
        log("the pack " + bundle.name + " could not be had: " + fetch.problem());
        hasFailed(fetch);
    }
}

void GamePacks::complete(const PackVersion& bundle) {
    // Comes before the event, because a cover that hears of the pack asks `isUpToDate` before it
    // goes.
    if (!isUpToDate(bundle.name)) {
        installedPacks.push_back(bundle);
        noteDownloadedPack(bundle);
    }
    GameManager::instance->gameData.phaseDownloadCount++;
    GameManager::instance->saveGameData();
    onSceneDownloadComplete(bundle.name);
    isDownloading = false;
    closePopUp();
    loadDownloadedBundle();
}
