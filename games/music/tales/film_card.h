#pragma once
#include "engine/sprite.h"
#include "engine/text.h"

namespace tales {

/// A film in one of the three rows, to watch, like and keep. Those in the other two rows are copies and can only be watched.
class FilmCard : public Component {
public:
    COMPONENT(FilmCard, Component, thumbnailImage, videoName, likeVideo, notLikeVideo, downloadButton, downloadProgress, videoUrl,
              isDownloaded, videoId)
    OPERATIONS(FilmCard, playButtonClick, downloadButtonClick, likeButtonClick, notLikeButtonClick)
    Ref<Sprite> thumbnailImage;
    Ref<Text> videoName;
    Ref<Object> likeVideo, notLikeVideo;
    Ref<Object> downloadButton;
    Ref<Sprite> downloadProgress;  ///< a ring that fills
    std::string videoUrl;          ///< for the player: on the server, and once it is kept, on the device
    bool isDownloaded = false;
    int videoId = 0;  ///< its place in the season's row

    void playButtonClick();
    void downloadButtonClick();
    void likeButtonClick() { like(true); }
    void notLikeButtonClick() { like(false); }

    void downloadComplete();
    void downloadFailed();
    void showDownloadProgress(float amount) { downloadProgress->fill = amount; }
    void updateLocalLink(const std::string& link) { videoUrl = link; }
    /// A film lies on the device now, or no longer; so does each copy of it.
    void updateLink(std::string name, std::string url);
    void disableButtonWhenMakingCopy();
    void showLiked(bool isLiked);
    /// It is on the device, or the network is there.
    bool canBePlayed() const;

    void created() override;

private:
    void like(bool isLiked);
};

}  // namespace tales
