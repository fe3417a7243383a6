#pragma once
#include "engine/object.h"
#include "games/music/tales/season.h"

namespace tales {

/// Fetches the season's list when the scene starts and fills the menu with its films, one after the other.
class SeasonLoader : public Component {
public:
    COMPONENT(SeasonLoader, Component)
    void started() override;

private:
    Routine waitForFirstFilm();
    Routine fetchList();
    /// The list of an earlier visit; without one, a grown-up is asked for the network.
    void useKeptList();
    Routine fillMenu(std::vector<Video> videos);
    Routine fetchPicture(Video video, std::filesystem::path file);
};

}  // namespace tales
