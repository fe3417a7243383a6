/*
 * Gets the list of films and fills the menu from it. The list is read from the app's own files,
 * fetched from the server, or taken from the copy kept on an earlier visit when the other way
 * fails. Whichever it is, LoadDataFromJson parses it and fillMenu adds the films in turn. The
 * loader shows from the start until the menu is filled or no list could be had.
 */
#include "games/music/tales/down_load_video_json.h"

#include "engine/files.h"
#include "engine/log.h"
#include "engine/web.h"
#include "games/music/tales/video_player_manager.h"

namespace tales {

namespace {

std::string errorOf(const WebAnswer& answer) { return answer.error.empty() ? std::to_string(answer.status) : answer.error; }

}  // namespace

void DownLoadVideoJson::DownloadJsonData() {
    VideoPlayerManager::instance->EnableDisableLoader(true);
    if (Season::cameWithApp())
        run(waitForFirstFilm());
    else if (isNetworkReachable())
        run(FetchJSONDataFromServer());
    else
        loadKeptList();
}

/// On a machine that has just built the app, they are still being made.
Routine DownLoadVideoJson::waitForFirstFilm() {
    std::optional<std::string> list;
    while (!(list = readFile(currentSeason.listAddress()))) co_await seconds(2);
    LoadDataFromJson(*list);
}

Routine DownLoadVideoJson::FetchJSONDataFromServer() {
    WebRequest request = web.get(currentSeason.listAddress());
    while (!request.isDone()) co_await nextFrame();
    if (request.answer().isGood()) {
        CheckDataFromJson(request.answer().body);
    } else {
        log("Web request failed: " + errorOf(request.answer()));
        loadKeptList();
    }
}

void DownLoadVideoJson::CheckDataFromJson(const std::string& currentJson) {
    try {
        // Parsed here only to see whether it throws, so that a damaged list does not replace the
        // kept one.
        readVideoList(currentJson);
    } catch (const std::exception&) {
        log("The list of films is damaged");
        return loadKeptList();
    }
    writeFileSoon(currentSeason.listFile(), currentJson);
    LoadDataFromJson(currentJson);
}

void DownLoadVideoJson::loadKeptList() {
    // A missing copy and a damaged one both end at the popup. The parsing in LoadDataFromJson
    // comes before its routine starts, so what it throws is caught here.
    if (auto kept = readFile(currentSeason.listFile())) try {
            return LoadDataFromJson(*kept);
        } catch (const std::exception&) {
            log("The kept list of films is damaged");
        }
    VideoPlayerManager::instance->nointernetPop->show();
    VideoPlayerManager::instance->EnableDisableLoader(false);
}

void DownLoadVideoJson::LoadDataFromJson(const std::string& jsondata) { run(fillMenu(readVideoList(jsondata))); }

// The list is taken by value because the routine goes on after its caller has returned.
Routine DownLoadVideoJson::fillMenu(VideoList list) {
    for (auto& video : list.items) {
        auto file = currentSeason.thumbnailFile(video);
        std::error_code error;
        // Without a picture on the device the film's thumbnail is fetched; if the films came with
        // the app, the film is left out instead.
        Texture image = std::filesystem::exists(file, error) ? Texture::read(file) : Texture();
        if (image)
            VideoPlayerManager::instance->CreateUIForVideoMenu(image, video);
        else if (!Season::cameWithApp())
            co_await DownloadThumbNailImage(video, file);
        co_await nextFrame();
    }
    VideoPlayerManager::instance->EnableDisableLoader(false);
}

// fillMenu waits for this, which keeps the films in the order of the list. A film whose picture
// cannot be had gets no place in the menu.
Routine DownLoadVideoJson::DownloadThumbNailImage(VideoInfo videoInfo, std::filesystem::path localSavePath) {
    WebRequest request = web.get(currentSeason.thumbnailAddress(videoInfo));
    while (!request.isDone()) co_await nextFrame();
    auto& answer = request.answer();
    // A good answer can still hold something that is no picture, so it is decoded before it is
    // kept.
    Texture image = answer.isGood() ? Texture::decode(answer.body) : Texture();
    if (image) {
        writeFileSoon(localSavePath, answer.body);
        VideoPlayerManager::instance->CreateUIForVideoMenu(image, videoInfo);
    } else
        log("Image download failed: " + (answer.isGood() ? "no picture" : errorOf(answer)));
}

}  // namespace tales
