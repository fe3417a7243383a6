#pragma once
#include "engine/sprite.h"
#include "engine/text.h"

namespace tales {

/// A film in one of the three rows, to watch, like and keep. Those in the other two rows are copies and can only be watched.
class VideoPrefabData : public Component {
public:
    COMPONENT(VideoPrefabData, Component, thumbNailImage, videoName, likeVideo, notLikeVideo, downloadBtn, downloadProgress,
              videoUrl, isDownloded, videoId)
    OPERATIONS(VideoPrefabData, PlayButtonClick, DownloadButtonClick, LikeButtonClick, NotLikeButtonClick)
    Ref<Sprite> thumbNailImage;
    Ref<Text> videoName;
    Ref<Object> likeVideo, notLikeVideo;
    Ref<Object> downloadBtn;
    Ref<Sprite> downloadProgress;  ///< a ring that fills
    std::string videoUrl;          ///< for the player: on the server, and once it is kept, on the device
    bool isDownloded = false;
    int videoId = 0;  ///< its place in the season's row

    void PlayButtonClick();
    void DownloadButtonClick();
    void LikeButtonClick() { like(true); }
    void NotLikeButtonClick() { like(false); }

    void DownloadComplete();
    void DownloadFailed();
    void ShowDownloadProgress(float ammount) { downloadProgress->fill = ammount; }
    void UpdateLocalLink(const std::string& link) { videoUrl = link; }
    /// A film lies on the device now, or no longer; so does each copy of it.
    void UpdateLink(std::string name, std::string url);
    void DisableButtonWhenMakingCopy();
    void showLiked(bool isLiked);
    /// It is on the device, or the network is there.
    bool canBePlayed() const;

    void created() override;

private:
    void like(bool isLiked);
};

}  // namespace tales
