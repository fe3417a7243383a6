#include "games/music/tales/season_loader.h"

#include "engine/files.h"
#include "engine/log.h"
#include "engine/texture_from_server.h"
#include "engine/web.h"
#include "games/music/tales/film_menu.h"

namespace tales {

namespace {

/// So large are the pictures on the cards, which keep them as long as the cinema is open.
constexpr Vec2 card{6.4f, 3.6f};

}  // namespace

void SeasonLoader::started() {
    FilmMenu::instance->loader->show();
    if (Season::cameWithApp())
        run(waitForFirstFilm());
    else if (isNetworkReachable())
        run(fetchList());
    else
        useKeptList();
}

/// On a machine that has just built the app, they are still being made.
Routine SeasonLoader::waitForFirstFilm() {
    std::optional<std::string> list;
    while (!(list = readFile(currentSeason.listAddress()))) co_await seconds(2);
    run(fillMenu(readVideos(*list)));
}

Routine SeasonLoader::fetchList() {
    WebRequest request = web.get(currentSeason.listAddress());
    while (!request.isDone()) co_await nextFrame();
    auto& answer = request.answer();
    if (!answer.isGood()) {
        log("Web request failed: " + answer.problem());
        useKeptList();
        co_return;
    }
    std::vector<Video> videos;
    try {
        videos = readVideos(answer.body);
    } catch (const std::exception&) {
        log("The list of films is damaged");
        useKeptList();
        co_return;
    }
    writeFileSoon(currentSeason.listFile(), answer.body);
    run(fillMenu(videos));
}

void SeasonLoader::useKeptList() {
    if (auto kept = readFile(currentSeason.listFile())) try {
            run(fillMenu(readVideos(*kept)));
            return;
        } catch (const std::exception&) {
            log("The kept list of films is damaged");
        }
    FilmMenu::instance->offlinePopup->show();
    FilmMenu::instance->loader->hide();
}

Routine SeasonLoader::fillMenu(std::vector<Video> videos) {
    for (auto& video : videos) {
        auto file = currentSeason.pictureFile(video);
        auto kept = readFile(file);
        Texture image = kept ? decodeFromServer(*kept, card) : Texture();
        if (image)
            FilmMenu::instance->addFilm(image, video);
        else if (!Season::cameWithApp()) {
            std::error_code error;
            std::filesystem::remove(file, error);
            co_await fetchPicture(video, file);
        }
        co_await nextFrame();
    }
    FilmMenu::instance->loader->hide();
}

Routine SeasonLoader::fetchPicture(Video video, std::filesystem::path file) {
    WebRequest request = web.get(currentSeason.pictureAddress(video));
    while (!request.isDone()) co_await nextFrame();
    auto& answer = request.answer();
    Texture image = answer.isGood() ? decodeFromServer(answer.body, card) : Texture();
    if (image) {
        writeFileSoon(file, answer.body);
        FilmMenu::instance->addFilm(image, video);
    } else
        log("Image download failed: " + (answer.isGood() ? "no picture" : answer.problem()));
}

}  // namespace tales
