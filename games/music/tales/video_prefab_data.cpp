#include "games/music/tales/video_prefab_data.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/web.h"
#include "games/music/tales/video_player_manager.h"

namespace tales {

/// It hears so behind the screen, too, where it is hidden while a film runs.
void VideoPrefabData::created() {
    VideoPlayerManager::instance->updateLinkOnDownloadComplete.listen(this, &VideoPrefabData::UpdateLink);
}

bool VideoPrefabData::canBePlayed() const { return isDownloded || isNetworkReachable(); }

void VideoPrefabData::PlayButtonClick() {
    auto& manager = *VideoPlayerManager::instance;
    SoundManager::instance->PlayButtonSound(0);
    if (manager.isChanging()) return;
    if (!canBePlayed()) return manager.nointernetPop->show();
    manager.PlayVideo(videoUrl, videoId);
    manager.RecentVideo(videoName->text, this);
}

void VideoPrefabData::DownloadButtonClick() {
    auto& manager = *VideoPlayerManager::instance;
    SoundManager::instance->PlayButtonSound(0);
    if (!isNetworkReachable()) return manager.nointernetPop->show();
    downloadBtn->hide();
    downloadProgress->show();
    manager.StartDownloadVideo(videoName->text, videoUrl, this);
}

void VideoPrefabData::like(bool isLiked) {
    SoundManager::instance->PlayButtonSound(isLiked ? 1 : 0);
    showLiked(isLiked);
    VideoPlayerManager::instance->LikeVideo(videoName->text, isLiked, this);
}

void VideoPrefabData::showLiked(bool isLiked) {
    likeVideo->setShown(isLiked);
    notLikeVideo->setShown(!isLiked);
}

void VideoPrefabData::DownloadComplete() {
    isDownloded = true;
    downloadBtn->hide();
    downloadProgress->hide();
    VideoPlayerManager::instance->updateLinkOnDownloadComplete(name(), videoUrl);
}

void VideoPrefabData::DownloadFailed() {
    downloadBtn->show();
    ShowDownloadProgress(0);
    downloadProgress->hide();
}

void VideoPrefabData::UpdateLink(std::string name, std::string url) {
    if (name != this->name()) return;
    isDownloded = url.find("://") == url.npos;
    videoUrl = std::move(url);
}

void VideoPrefabData::DisableButtonWhenMakingCopy() {
    downloadBtn->hide();
    downloadProgress->hide();
    likeVideo->hide();
    notLikeVideo->hide();
}

}  // namespace tales
