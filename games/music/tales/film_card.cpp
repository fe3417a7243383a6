#include "games/music/tales/film_card.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/web.h"
#include "games/music/tales/film_menu.h"

namespace tales {

/// It hears so behind the screen, too, where it is hidden while a film runs.
void FilmCard::created() { FilmMenu::instance->updateLinkOnDownloadComplete.listen(this, &FilmCard::updateLink); }

bool FilmCard::canBePlayed() const { return isDownloaded || isNetworkReachable(); }

void FilmCard::playButtonClick() {
    auto& manager = *FilmMenu::instance;
    SoundManager::instance->playButtonSound(0);
    if (manager.isChanging()) return;
    if (!canBePlayed()) return manager.noInternetPop->show();
    manager.playVideo(videoUrl, videoId);
    manager.addRecentVideo(videoName->text, this);
}

void FilmCard::downloadButtonClick() {
    auto& manager = *FilmMenu::instance;
    SoundManager::instance->playButtonSound(0);
    if (!isNetworkReachable()) return manager.noInternetPop->show();
    downloadButton->hide();
    downloadProgress->show();
    manager.startDownloadVideo(videoName->text, videoUrl, this);
}

void FilmCard::like(bool isLiked) {
    SoundManager::instance->playButtonSound(isLiked ? 1 : 0);
    showLiked(isLiked);
    FilmMenu::instance->addLikeVideo(videoName->text, isLiked, this);
}

void FilmCard::showLiked(bool isLiked) {
    likeVideo->setShown(isLiked);
    notLikeVideo->setShown(!isLiked);
}

void FilmCard::downloadComplete() {
    isDownloaded = true;
    downloadButton->hide();
    downloadProgress->hide();
    FilmMenu::instance->updateLinkOnDownloadComplete(name(), videoUrl);
}

void FilmCard::downloadFailed() {
    downloadButton->show();
    showDownloadProgress(0);
    downloadProgress->hide();
}

void FilmCard::updateLink(std::string name, std::string url) {
    if (name != this->name()) return;
    isDownloaded = url.find("://") == url.npos;
    videoUrl = std::move(url);
}

void FilmCard::disableButtonWhenMakingCopy() {
    downloadButton->hide();
    downloadProgress->hide();
    likeVideo->hide();
    notLikeVideo->hide();
}

}  // namespace tales
