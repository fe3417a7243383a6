#pragma once
#include "engine/object.h"
#include "games/music/tales/season.h"

namespace tales {

/// Fetches the season's list when the scene starts and fills the menu with its films, one after the other.
class DownLoadVideoJson : public Component {
public:
    COMPONENT(DownLoadVideoJson, Component)

    void DownloadJsonData();
    void CheckDataFromJson(const std::string& currentJson);
    void LoadDataFromJson(const std::string& jsondata);
    void started() override { DownloadJsonData(); }

private:
    Routine FetchJSONDataFromServer();
    Routine DownloadThumbNailImage(VideoInfo videoInfo, std::filesystem::path localSavePath);
    Routine waitForFirstFilm();
    Routine fillMenu(VideoList list);
    /// The list of an earlier visit; without one, a grown-up is asked for the network.
    void loadKeptList();
};

}  // namespace tales
