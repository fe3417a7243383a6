#pragma once
#include "core/packs/download_progress_popup.h"
#include "core/packs/pack_store.h"
#include "engine/event.h"

/// All packs of games that the app knows, and those that are on the device. Those are opened again one after the other each
/// time the app starts.
class GamePacks : public PackDownloader {
public:
    MANAGER(GamePacks, PackDownloader, bundlePaths)
    static constexpr const char* folder = "/wp-content/uploads/Rezavid/AsseteBundle/Android/March/";  ///< on the content server
    std::vector<PackVersion> bundlePaths;                      ///< in the versions that this app wants
    static inline Event<std::string> onSceneDownloadComplete;  ///< the pack of that name is open
    int phaseDownloadCounter = 0;                              ///< where in `installedPacks` the opening at the start has come to
    std::vector<PackVersion> installedPacks;                   ///< on the device, in the versions that this app wants
    std::string baseURL;
    bool isDownloading = false;

    /// While a child waits for it, who sees how far it is. One that is on its way already is waited for instead.
    void startDownload(const std::string& bundleName);
    /// Opens the next pack of those on the device.
    void loadDownloadedBundle();
    /// -1 if there is no such pack.
    int getBundleIndex(const std::string& name) const;
    int getLoadedBundleIndex(const std::string& bundleName) const;
    uint32_t getBundleVersion(const std::string& name) const;
    /// The server has it, whether or not it is on the device.
    bool canBeFetched(const std::string& name) const { return !baseURL.empty() && getBundleIndex(name) >= 0; }
    bool isUpToDate(const std::string& name) const { return getLoadedBundleIndex(name) >= 0; }

    void created() override;
    void started() override { run(begin()); }

private:
    Routine begin();
    Routine fetch(PackVersion bundle);
    void complete(const PackVersion& bundle);
};
