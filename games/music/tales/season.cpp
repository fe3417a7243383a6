#include "games/music/tales/season.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "core/helpers/foreign_json.h"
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

std::vector<Video> readVideos(const std::string& text) {
    std::vector<Video> videos;
    const auto read = parseForeign(text);
    for (auto& one : read.at("items")) {
        Video video{one.at("videoName"), one.at("thumbnail_Link"), one.at("video_Link")};
        if (isPlainFileName(video.picture) && isPlainFileName(video.film) && !video.title.empty() &&
            std::ranges::find(videos, video.title, &Video::title) == videos.end())
            videos.push_back(std::move(video));
        else
            log("a film has a name that it cannot have");
    }
    return videos;
}

std::vector<std::string> readTitles(const std::string& setting) {
    std::vector<std::string> titles;
    std::string text = settings.get(setting, "");
    if (!text.empty()) try {
            const json read = json::parse(text);
            for (auto& one : read) titles.push_back(one.at("videoName"));
        } catch (const std::exception&) {
            log("a damaged list of films");
        }
    return titles;
}

void keepTitles(const std::string& setting, const std::vector<std::string>& titles) {
    json list = json::array();
    for (auto& title : titles) list.push_back({{"videoName", title}});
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
std::filesystem::path Season::pictureFile(const Video& video) const {
    return cameWithApp() ? std::filesystem::path(pictureAddress(video))
                         : dataFolder() / ("ThumbNailImage" + name) / video.picture;
}
std::filesystem::path Season::filmFile(const Video& video) const {
    return cameWithApp() ? std::filesystem::path(filmAddress(video)) : dataFolder() / ("Video" + name) / video.film;
}

}  // namespace tales
