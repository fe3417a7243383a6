#pragma once
#include "core/packs/download_progress_popup.h"
#include "core/packs/pack_store.h"
#include "engine/event.h"

/// The two packs of the reward games: what is given away, and the games themselves.
class DownloadRewardAssetsAndScene : public PackDownloader {
public:
    MANAGER(DownloadRewardAssetsAndScene, PackDownloader, nibbleton_reward_version)
    static inline Event<> OnRewardAssetsDownloadComplete;  ///< both are open
    static constexpr const char* folder = "/wp-content/uploads/NibbletonGames/AssetBundle/Android/RewardGame/January/";
    std::vector<std::string> filePaths;  ///< their addresses, in the order in which they are opened
    int phaseDownloadCounter = 0;        ///< how many are open
    unsigned nibbleton_reward_version = 11;
    bool isRequestResultAdded = false;  ///< what is given away can be read

    /// While a child waits for it.
    void StartRewardAssetsDownload();
    /// Opens them again when the app starts.
    void LoadAssetsAllTime();

    std::vector<Bundle> packs() const;

    void created() override;
    void started() override;

private:
    bool cameWithTheApp() const;
    Routine fetch();
    void complete();
};

/// Goes away once the reward packs are on the device.
class DestroyDownloadButton : public Component {
public:
    COMPONENT(DestroyDownloadButton, Component)
    void started() override;
    void enabled() override;
    void disabled() override;
};
