#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "engine/fields.h"

namespace tales {

/// A film of the season. Both links are names of files, nothing more.
struct VideoInfo {
    std::string videoName;  ///< its title, which no other film of the season has
    std::string thumbnail_Link, video_Link;
};

/// In the order in which the season's row shows them.
struct VideoList {
    std::vector<VideoInfo> items;
};

struct LikeOrRecentVideo {
    std::string videoName;
};

/// Throws if the text is no list. Leaves out a film whose links would lead elsewhere or whose title was there before.
VideoList readVideoList(const std::string& json);

/// Kept as a JSON array in a stored setting.
std::vector<LikeOrRecentVideo> readTitles(const std::string& setting);
void keepTitles(const std::string& setting, const std::vector<LikeOrRecentVideo>& titles);

/// One season, on the content server and on the device.
class Season {
public:
    explicit Season(std::string name) : name(std::move(name)) {}

    /// Without a content server the films that came with the app are on the device already.
    static bool cameWithApp();

    // ---- Addresses on the server; without one, files that came with the app
    std::string listAddress() const { return address("videojsondata" + name + ".txt"); }
    std::string thumbnailAddress(const VideoInfo& video) const { return address("thumbnail" + name, video.thumbnail_Link); }
    std::string videoAddress(const VideoInfo& video) const { return address("video" + name, video.video_Link); }

    // ---- Kept on the device
    std::filesystem::path listFile() const;
    std::filesystem::path thumbnailFile(const VideoInfo& video) const;
    std::filesystem::path videoFile(const VideoInfo& video) const;

    std::string name;

private:
    static std::string address(const std::string& path, const std::string& file = "");
};

inline const Season currentSeason("season1");

}  // namespace tales
