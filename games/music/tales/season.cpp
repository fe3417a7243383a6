#include "games/music/tales/season.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "core/links/content_server.h"
#include "core/links/links.h"
#include "engine/content.h"
#include "engine/files.h"
#include "engine/log.h"

using nlohmann::json;

namespace tales {

namespace {

constexpr std::string_view folder = "/wp-content/uploads/NibbletonGames/VideoFolder/";

}  // namespace

VideoList readVideoList(const std::string& text) {
    VideoList list;
    const json read = json::parse(text);
    for (auto& one : read.at("items")) {
        VideoInfo video{one.at("videoName"), one.at("thumbnail_Link"), one.at("video_Link")};
        if (isPlainFileName(video.thumbnail_Link) && isPlainFileName(video.video_Link) && !video.videoName.empty() &&
            std::ranges::find(list.items, video.videoName, &VideoInfo::videoName) == list.items.end())
            list.items.push_back(std::move(video));
        else
            log("a film has a name that it cannot have");
    }
    return list;
}

std::vector<LikeOrRecentVideo> readTitles(const std::string& setting) {
    std::vector<LikeOrRecentVideo> titles;
    std::string text = settings.get(setting, "");
    if (!text.empty()) try {
            const json read = json::parse(text);
            for (auto& one : read) titles.push_back({one.at("videoName")});
        } catch (const std::exception&) {
            log("a damaged list of films");
        }
    return titles;
}

void keepTitles(const std::string& setting, const std::vector<LikeOrRecentVideo>& titles) {
    json list = json::array();
    for (auto& one : titles) list.push_back({{"videoName", one.videoName}});
    settings.set(setting, list.dump());
}

bool Season::cameWithApp() { return !hasContentServer(); }

std::string Season::address(const std::string& path, const std::string& file) {
    std::string inFolder = std::string(folder) + path;
    if (!cameWithApp()) return onContentServer(file.empty() ? inFolder : inFolder + "/" + escaped(file));
    auto place = contentFolder() / "films" / inFolder.substr(1);
    return (file.empty() ? place : place / file).string();
}

std::filesystem::path Season::listFile() const { return dataFolder() / ("videojsondata" + name + ".txt"); }
std::filesystem::path Season::thumbnailFile(const VideoInfo& video) const {
    return cameWithApp() ? std::filesystem::path(thumbnailAddress(video))
                         : dataFolder() / ("ThumbNailImage" + name) / video.thumbnail_Link;
}
std::filesystem::path Season::videoFile(const VideoInfo& video) const {
    return cameWithApp() ? std::filesystem::path(videoAddress(video)) : dataFolder() / ("Video" + name) / video.video_Link;
}

}  // namespace tales
