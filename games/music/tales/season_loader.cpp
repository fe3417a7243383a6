#include "games/music/tales/season_loader.h"

#include "engine/files.h"
#include "engine/log.h"
#include "engine/web.h"
#include "games/music/tales/film_menu.h"

namespace tales {

namespace {

std::string errorOf(const WebAnswer& answer) { return answer.error.empty() ? std::to_string(answer.status) : answer.error; }

}  // namespace

void SeasonLoader::downloadJsonData() {
    FilmMenu::instance->enableDisableLoader(true);
    if (Season::cameWithApp())
        run(waitForFirstFilm());
    else if (isNetworkReachable())
        run(fetchJSONDataFromServer());
    else
        loadKeptList();
}

/// On a machine that has just built the app, they are still being made.
Routine SeasonLoader::waitForFirstFilm() {
    std::optional<std::string> list;
    while (!(list = readFile(currentSeason.listAddress()))) co_await seconds(2);
    loadDataFromJson(*list);
}

Routine SeasonLoader::fetchJSONDataFromServer() {
    WebRequest request = web.get(currentSeason.listAddress());
    while (!request.isDone()) co_await nextFrame();
    if (request.answer().isGood()) {
        checkDataFromJson(request.answer().body);
    } else {
        log("Web request failed: " + errorOf(request.answer()));
        loadKeptList();
    }
}

void SeasonLoader::checkDataFromJson(const std::string& currentJson) {
    try {
        readVideoList(currentJson);
    } catch (const std::exception&) {
        log("The list of films is damaged");
        return loadKeptList();
    }
    writeFileSoon(currentSeason.listFile(), currentJson);
    loadDataFromJson(currentJson);
}

void SeasonLoader::loadKeptList() {
    if (auto kept = readFile(currentSeason.listFile())) try {
            return loadDataFromJson(*kept);
        } catch (const std::exception&) {
            log("The kept list of films is damaged");
        }
    FilmMenu::instance->noInternetPop->show();
    FilmMenu::instance->enableDisableLoader(false);
}

void SeasonLoader::loadDataFromJson(const std::string& jsonData) { run(fillMenu(readVideoList(jsonData))); }

Routine SeasonLoader::fillMenu(VideoList list) {
    for (auto& video : list.items) {
        auto file = currentSeason.thumbnailFile(video);
        std::error_code error;
        Texture image = std::filesystem::exists(file, error) ? Texture::read(file) : Texture();
        if (image)
            FilmMenu::instance->createUIForVideoMenu(image, video);
        else if (!Season::cameWithApp())
            co_await downloadThumbNailImage(video, file);
        co_await nextFrame();
    }
    FilmMenu::instance->enableDisableLoader(false);
}

Routine SeasonLoader::downloadThumbNailImage(VideoInfo videoInfo, std::filesystem::path localSavePath) {
    WebRequest request = web.get(currentSeason.thumbnailAddress(videoInfo));
    while (!request.isDone()) co_await nextFrame();
    auto& answer = request.answer();
    Texture image = answer.isGood() ? Texture::decode(answer.body) : Texture();
    if (image) {
        writeFileSoon(localSavePath, answer.body);
        FilmMenu::instance->createUIForVideoMenu(image, videoInfo);
    } else
        log("Image download failed: " + (answer.isGood() ? "no picture" : errorOf(answer)));
}

}  // namespace tales
