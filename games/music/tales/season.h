#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "engine/fields.h"

namespace tales {

/// A film of the season.
struct Video {
    std::string title;          ///< which no other film of the season has
    std::string picture, film;  ///< names of files, nothing more
};

/// In the order in which the season's row shows them. Throws if the text is no list. Leaves out a film whose links would lead
/// elsewhere or whose title was there before.
std::vector<Video> readVideos(const std::string& json);

/// Kept as a JSON array in a stored setting.
std::vector<std::string> readTitles(const std::string& setting);
void keepTitles(const std::string& setting, const std::vector<std::string>& titles);

/// One season, on the content server and on the device.
class Season {
public:
    explicit Season(std::string name) : name(std::move(name)) {}

    /// Without a content server the films that came with the app are on the device already.
    static bool cameWithApp();

    // ---- Addresses on the server; without one, files that came with the app
    std::string listAddress() const { return address("videojsondata" + name + ".txt"); }
    std::string pictureAddress(const Video& video) const { return address("thumbnail" + name, video.picture); }
    std::string filmAddress(const Video& video) const { return address("video" + name, video.film); }

    // ---- Kept on the device
    std::filesystem::path listFile() const;
    std::filesystem::path pictureFile(const Video& video) const;
    std::filesystem::path filmFile(const Video& video) const;

    std::string name;

private:
    static std::string address(const std::string& path, const std::string& file = "");
};

inline const Season currentSeason("season1");

}  // namespace tales
