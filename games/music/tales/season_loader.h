#pragma once
#include "engine/object.h"
#include "games/music/tales/season.h"

namespace tales {

/// Fetches the season's list when the scene starts and fills the menu with its films, one after the other.
class SeasonLoader : public Component {
public:
    COMPONENT(SeasonLoader, Component)

    void downloadJsonData();
    void checkDataFromJson(const std::string& currentJson);
    void loadDataFromJson(const std::string& jsonData);
    void started() override { downloadJsonData(); }

private:
    Routine fetchJSONDataFromServer();
    Routine downloadThumbNailImage(VideoInfo videoInfo, std::filesystem::path localSavePath);
    Routine waitForFirstFilm();
    Routine fillMenu(VideoList list);
    /// The list of an earlier visit; without one, a grown-up is asked for the network.
    void loadKeptList();
};

}  // namespace tales
