/*
 * Opens the packs noted on the device at the start and fetches others when a child asks. The list
 * comes from the settings, and `LoadDownloadedBundle`, `fetch` and `complete` walk through it in
 * turn, with `phaseDownloadCounter` as the place reached. Whether a download is running is kept in
 * `GameManager`, where code outside this class can see it too. The reason given to `fetch` decides
 * what a failure does: a child is told, while at the start the pack is dropped and the walk goes
 * on.
 */
#include "core/packs/load_assete_bundle.h"

#include <algorithm>

#include "core/game_manager/game_manager.h"
#include "core/links/content_server.h"
#include "engine/log.h"

namespace {

int indexOf(const std::vector<Bundle>& bundles, const std::string& name) {
    auto found = std::ranges::find(bundles, name, &Bundle::name);
    return found == bundles.end() ? -1 : static_cast<int>(found - bundles.begin());
}

/// Adds a pack, or notes its newer version; true if that changed anything.
bool note(std::vector<Bundle>& bundles, const Bundle& bundle) {
    int known = indexOf(bundles, bundle.name);
    if (known < 0) return bundles.push_back(bundle), true;
    // The old version is compared after the larger one is stored: 2 noted and 3 given leaves 3 and
    // says true, 3 noted and 2 given leaves 3 and says false.
    return std::exchange(bundles[known].version, std::max(bundles[known].version, bundle.version)) < bundle.version;
}

}  // namespace

void LoadAsseteBundle::created() {
    if (instance.get() != this) return remove();
    baseURL = onContentServer(folder);
    assetBundleDataList = downloadedPacks();
    // Packs that come with the app are in no stored list, so they are looked for as files.
    if (baseURL.empty())
        for (auto& bundle : bundlePaths)
            if (findPack(bundle)) note(assetBundleDataList, bundle);
}

int LoadAsseteBundle::GetBundleIndex(const std::string& name) const { return indexOf(bundlePaths, name); }
int LoadAsseteBundle::GetLoadedBundleIndex(const std::string& name) const { return indexOf(assetBundleDataList, name); }

uint32_t LoadAsseteBundle::GetBundleVesion(const std::string& name) const {
    int index = GetBundleIndex(name);
    return index < 0 ? 0 : bundlePaths[index].version;
}

// A listed pack can have another version than the app wants; that counts as not up to date.
bool LoadAsseteBundle::isUpToDate(const std::string& name) const {
    int index = GetLoadedBundleIndex(name);
    return index >= 0 && assetBundleDataList[index].version == GetBundleVesion(name);
}

// ---- Opening what is on the device

/// A quick child can have asked for a pack before.
Routine LoadAsseteBundle::begin() {
    co_await seconds(2);
    co_await until([] { return !GameManager::instance->isDownloading; });
    LoadDownloadedBundle();
}

void LoadAsseteBundle::LoadDownloadedBundle() {
    int count = static_cast<int>(assetBundleDataList.size()), next = phaseDownloadCounter++;
    // Reached when a pack already in the list was fetched in a newer version after the pass: the
    // count has not grown, but the counter has.
    if (next > count) return;
    if (next == count) {
        GameManager::instance->isDownloading = false;
        GameManager::instance->gameData.dontDownloadScene = true;
        GameManager::instance->SaveGameData();
        return closePopUp();
    }
    showProgress(0);
    const Bundle& bundle = assetBundleDataList[next];
    // An outdated or unknown pack is passed over. The counter has already moved on, so the call
    // below takes the next one.
    if (isUpToDate(bundle.name))
        run(fetch(bundle, Because::start));
    else
        LoadDownloadedBundle();
}

// ---- Fetching

void LoadAsseteBundle::StartDownload(const std::string& bundleName) {
    run(fetch({bundleName, GetBundleVesion(bundleName)}, Because::child));
}

// Both arguments are copies, as the entry in the list can move or be erased while this waits.
Routine LoadAsseteBundle::fetch(Bundle bundle, Because because) {
    GameManager::instance->isDownloading = true;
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
        GameManager::instance->isDownloading = false;
        log("the pack " + bundle.name + " could not be had: " + fetch.error());
        if (because == Because::child) hasFailed();
        if (because != Because::start) co_return;
        // It is lost, so its games get their covers back. The others open all the same.
        std::erase(assetBundleDataList, bundle);
        // Erasing moves the later packs down by one. If the second of three fails, the counter is
        // at 2 and the third now lies at 1, so without this step it would be left out.
        phaseDownloadCounter--;
        LoadDownloadedBundle();
    }
}

void LoadAsseteBundle::complete(const Bundle& bundle) {
    // Has to come before the event, so that listeners find the list up to date. A pack opened at
    // the start changes nothing here and is not stored again.
    if (note(assetBundleDataList, bundle)) noteDownloadedPack(bundle);
    GameManager::instance->gameData.phaseDownloadCount++;
    GameManager::instance->SaveGameData();
    OnSceneDownloadComplete(bundle.name);
    GameManager::instance->isDownloading = false;
    closePopUp();
    LoadDownloadedBundle();
}
