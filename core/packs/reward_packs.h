#pragma once
#include "core/packs/download_progress_popup.h"
#include "core/packs/pack_store.h"
#include "engine/event.h"

/// The two packs of the reward games: what is given away, and the games themselves.
class RewardPacks : public PackDownloader {
public:
    MANAGER(RewardPacks, PackDownloader, nibbletonRewardVersion)
    static inline Event<> onRewardAssetsDownloadComplete;  ///< both are open
    static constexpr const char* folder = "/wp-content/uploads/NibbletonGames/AssetBundle/Android/RewardGame/January/";
    std::vector<std::string> filePaths;  ///< their addresses, in the order in which they are opened
    int phaseDownloadCounter = 0;        ///< how many are open
    unsigned nibbletonRewardVersion = 12;
    std::shared_ptr<Pack> gifts;  ///< what the reward games give away; none until it is there
    bool isDownloading = false;

    /// While a child waits for it.
    void startRewardAssetsDownload();
    /// Opens them again when the app starts.
    void loadAssetsAllTime();

    std::vector<PackVersion> packs() const;
    /// They are missing, and the server has them.
    static bool canBeFetched();

    void created() override;
    void started() override;

private:
    bool areOnDevice() const;
    Routine fetch();
    void complete();
};

/// Goes away once the reward packs are on the device.
class RewardDownloadButton : public Component {
public:
    COMPONENT(RewardDownloadButton, Component)
    void started() override;
    void enabled() override;
    void disabled() override;
};
