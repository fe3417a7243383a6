#include "games/music/tales/film_menu.h"

#include "core/analytics/analytics_manager.h"
#include "core/back/back_button.h"
#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/packs/game_packs.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/device/screen.h"
#include "engine/files.h"
#include "engine/film/film_reader.h"
#include "engine/log.h"

namespace tales {

namespace {

const std::string likedSetting = "LikedVideoDataOf" + currentSeason.name;
const std::string recentSetting = "RecentVideoDataOf" + currentSeason.name;
constexpr size_t keptRecent = 3;
constexpr float closing = 0.45f;  // seconds

bool isIn(const std::vector<LikeOrRecentVideo>& titles, const std::string& title) {
    return std::ranges::find(titles, title, &LikeOrRecentVideo::videoName) != titles.end();
}

/// At once, so that the view that scrolls the row measures each film where it stays.
void layOut(Ref<Object> row) { row->get<Row>()->frame(); }

/// Nobody waits for the film any longer when the scene ends.
struct Fetching {
    WebRequest request;
    ~Fetching() { request.cancel(); }
};

}  // namespace

void FilmMenu::created() {
    insertDataFromJsonForLikeVideo();
    insertDataFromJsonForRecentVideo();
    noInternetPop = GamePacks::instance->noInternetPopup;
    keepScreenAwake(true);
    DoubleTapToBack::onButtonClick.listen(this, &FilmMenu::backButtonClick);
}

/// Also after the back key, which raises no event.
void FilmMenu::destroyed() { keepScreenAwake(false); }

void FilmMenu::backButtonClick() {
    keepScreenAwake(false);
    DoubleTapToBack::onButtonClick.forget(this);
}

void FilmMenu::started() {
    AnalyticsManager::instance->logEventSceneName();
    SoundManager::instance->playMusic(music, true);
    help->next = [this] { return nextMove(); };
    if (!recentVideo.empty()) help->takeTime();
}

// ---- The menu

void FilmMenu::createUIForVideoMenu(const Texture& image, const VideoInfo& videoInfo) {
    auto item = copy(filmTemplate, videoPrefabHolder)->get<FilmCard>();
    item->videoName->text = item->object().name = videoInfo.videoName;
    item->videoId = totalVideoMenuCreated++;
    item->videoUrl = currentSeason.videoAddress(videoInfo);
    item->thumbnailImage->picture = Picture::from(image, item->thumbnailImage->box());
    videos[videoInfo.videoName] = videoInfo;
    std::error_code error;
    if (auto file = currentSeason.videoFile(videoInfo); std::filesystem::exists(file, error)) {
        item->updateLocalLink(file);
        item->downloadComplete();
    }
    layOut(videoPrefabHolder);
    if (findLikeVideoInList(videoInfo.videoName)) {
        item->showLiked(true);
        createMenuForLikeVideo(item);
    }
    if (findRecentVideoInList(videoInfo.videoName)) createMenuForRecentVideo(item);
}

Ref<Object> FilmMenu::addCopy(Ref<FilmCard> original, Ref<Object> row) {
    if (auto there = row->child(original->name())) return there;
    auto twin = copy(Ref<Object>(original), row);
    twin->name = original->name();
    twin->get<FilmCard>()->disableButtonWhenMakingCopy();
    layOut(row);
    return twin;
}

void FilmMenu::goToRow(int row) {
    SoundManager::instance->playButtonSound(0);
    mainScrollContent->scrollTo(mainScrollContent->step * static_cast<float>(row), 0.5f);
}

size_t FilmMenu::seenRow() const {
    return static_cast<size_t>(std::max(0.f, std::round(mainScrollContent->place() / mainScrollContent->step)));
}

void FilmMenu::frame() {
    for (size_t i = 0; i < tabs.size(); i++) tabs[i]->child("Light")->setShown(i == seenRow());
    for (auto& row : {likePrefabHolder, recentPrefabHolder})
        if (auto invitation = row->parent()->parent()->child("Empty")) invitation->setShown(row->children().empty());
}

void FilmMenu::youTubeButtonClick() {
    SoundManager::instance->playButtonSound(0);
    GrownUpPopup::instance->askThen([] { GameManager::instance->openYoutube(); });
}

/// The first film that is wholly seen.
HelpingHand::Move FilmMenu::nextMove() const {
    if (!menuPlayer->isActive() || isChanging() || mainScrollContent->isMoving()) return {};
    auto& row = seenRow() == 0 ? videoPrefabHolder : seenRow() == 1 ? recentPrefabHolder : likePrefabHolder;
    Rect view = mainCamera()->view();
    for (Object* film : row->children())
        if (Rect place = film->get<Visual>()->bounds(); place.min.x >= view.min.x - 0.1f && place.max.x <= view.max.x + 0.1f)
            return {film};
    return {};
}

// ---- What the child likes and has watched

void FilmMenu::insertDataFromJsonForLikeVideo() { likeVideo = readTitles(likedSetting); }
void FilmMenu::insertDataFromJsonForRecentVideo() { recentVideo = readTitles(recentSetting); }
bool FilmMenu::findLikeVideoInList(const std::string& videoName) const { return isIn(likeVideo, videoName); }
bool FilmMenu::findRecentVideoInList(const std::string& videoName) const { return isIn(recentVideo, videoName); }

void FilmMenu::addLikeVideo(const std::string& videoName, bool isLiked, Ref<FilmCard> item) {
    if (isLiked && !findLikeVideoInList(videoName)) {
        likeVideo.push_back({videoName});
        createMenuForLikeVideo(item);
    } else if (!isLiked) {
        std::erase_if(likeVideo, [&](auto& one) { return one.videoName == videoName; });
        if (auto twin = likePrefabHolder->child(videoName)) twin->destroy();
    }
    keepTitles(likedSetting, likeVideo);
}

void FilmMenu::addRecentVideo(const std::string& videoName, Ref<FilmCard> item) {
    if (!findRecentVideoInList(videoName)) recentVideo.insert(recentVideo.begin(), {videoName});
    addCopy(item, recentPrefabHolder)->setIndex(0);
    if (recentVideo.size() > keptRecent) recentVideo.resize(keptRecent);
    keepTitles(recentSetting, recentVideo);
}

// ---- Films

void FilmMenu::startDownloadVideo(const std::string& videoName, const std::string& videoUrl, Ref<FilmCard> item) {
    run(downloadVideo(videoName, videoUrl, item));
}

Routine FilmMenu::downloadVideo(std::string videoName, std::string videoUrl, Ref<FilmCard> item) {
    auto file = currentSeason.videoFile(videos.at(videoName));
    Fetching film{web.download(videoUrl, file, {}, checkFilm)};
    while (!film.request.isDone()) {
        item->showDownloadProgress(film.request.progress());
        co_await nextFrame();
    }
    auto& answer = film.request.answer();
    if (answer.isGood()) {
        item->updateLocalLink(file);
        item->downloadComplete();
    } else {
        item->downloadFailed();
        log("Download failed: " + (answer.error.empty() ? std::to_string(answer.status) : answer.error));
    }
}

void FilmMenu::playVideo(const std::string& url, int id) {
    currentVideoNumber = id;
    unseen.clear();
    filmCards = videoPrefabHolder->allBelow<FilmCard>(true);
    SoundManager::instance->stopMusic();
    changing = run(showFilm(url));
}

/// The curtain opens again when the film is there.
Routine FilmMenu::showFilm(std::string url) {
    curtain->play("shut");
    co_await seconds(closing);
    menuPlayer->hide();
    playerScreen->show();
    videoPlayer->volume = GameManager::instance->gameData.isSoundOn ? 1 : 0;
    videoPlayer->open(url);
}

void FilmMenu::playNext() {
    int count = static_cast<int>(filmCards.size());
    for (int i = 1; i <= count; i++) {
        int number = (currentVideoNumber + i) % count;
        auto& next = filmCards[number];
        if (!next->canBePlayed() || unseen.contains(number)) continue;
        currentVideoNumber = number;
        changing = run(showFilm(next->videoUrl));
        return;
    }
    backButtonClickOnVideoPlayer();
}

void FilmMenu::passOver() {
    if (isChanging()) return;  // the child has left it already
    unseen.insert(currentVideoNumber);
    auto& item = filmCards.at(currentVideoNumber);
    auto& video = videos.at(item->name());
    if (item->isDownloaded && !Season::cameWithApp()) {  // damaged since it was kept, so it can be fetched again
        putFileAside(currentSeason.videoFile(video));
        updateLinkOnDownloadComplete(item->name(), currentSeason.videoAddress(video));
        item->downloadButton->show();
    }
    playNext();
}

void FilmMenu::backButtonClickOnVideoPlayer() {
    changing.stop();
    changing = run(showMenu());
}

Routine FilmMenu::showMenu() {
    videoPlayer->pause();
    curtain->play("shut");
    co_await seconds(closing);
    SoundManager::instance->playMusic(music, true);
    menuPlayer->show();
    playerScreen->hide();
    curtain->play("away");
}

}  // namespace tales
