#include "games/music/tales/video_player_controller.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"
#include "games/music/tales/video_player_manager.h"

namespace tales {

namespace {

std::string timeText(float time) {
    int seconds = static_cast<int>(time);
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
    return text;
}

}  // namespace

void VideoPlayerController::created() {
    videoPlayer->onOpened.listen(this, &VideoPlayerController::OnVideoPrepared);
    videoPlayer->onEnded.listen(this, &VideoPlayerController::OnVideoEnd);
    videoPlayer->onFailed.listen(this, [this] {
        showProgress(false);
        VideoPlayerManager::instance->passOver();
    });
}

void VideoPlayerController::enabled() {
    fillView();
    isPaused = false;
    playPauseButtonImg->picture = buttonSprite.at(0);
    showProgress(false);
    hideButtonsLater();
}

void VideoPlayerController::hideButtonsLater() {
    hiding.stop();
    hiding = run(DisableButtton());
}

Routine VideoPlayerController::DisableButtton() {
    if (isPaused) co_return;
    co_await seconds(2);
    while (stopprogress) co_await nextFrame();
    toggle = true;
    EnableDiasableButton(false);
}

void VideoPlayerController::EnableDiasableButton(bool enable) {
    lockbutton->setShown(enable);
    if (!islock) allButton->setShown(enable);
}

/// The film is as large as it can be. On a tablet there is room below it, where heads are seen.
void VideoPlayerController::fillView() {
    Vec2 view = mainCamera()->view().size();
    float height = std::min(view.y, view.x * 9 / 16), place = (view.y - height) * 0.22f, foot = place - height / 2;
    videoPlayer->area = view;
    videoPlayer->object().setLocalPosition({0, place});
    audience->setLocalPosition({0, (foot + 3.2f) * 1.3f});
}

void VideoPlayerController::frame() {
    fillView();
    busy->setShown(videoPlayer->isWaiting());
    if (stopprogress) return;
    if (isPointerPressed() && !isPointerOverInterface()) CheckSingleTap();
    if (!videoPlayer->isOpen()) return;
    slider->value = videoPlayer->position() / videoPlayer->length();
    currentTimetext->text = timeText(videoPlayer->position());
}

void VideoPlayerController::CheckSingleTap() {
    toggle = !toggle;
    EnableDiasableButton(!toggle);
    if (!toggle) hideButtonsLater();
}

void VideoPlayerController::PlayPause() {
    isPaused = !isPaused;
    playPauseButtonImg->picture = buttonSprite.at(isPaused);
    if (isPaused) {
        hiding.stop();
        videoPlayer->pause();
    } else {
        videoPlayer->play();
        hideButtonsLater();
    }
}

void VideoPlayerController::StopProgress(bool enable) {
    stopprogress = enable;
    PlayPause();
    videoPlayer->jump(slider->value * videoPlayer->length());
    if (enable) return;
    showProgress(false);
    SeekComplete();
}

void VideoPlayerController::showProgress(bool isShown) {
    if (!isShown) returning.stop();
    slider->object().setShown(isShown);
    timeViewer->setShown(isShown);
}

void VideoPlayerController::OnVideoPrepared() {
    curtain->play("open");
    showProgress(true);
    totalTimetext->text = timeText(videoPlayer->length());
}

void VideoPlayerController::SeekComplete() {
    returning.stop();
    returning = run(SeekCompleteDelay());
}

Routine VideoPlayerController::SeekCompleteDelay() {
    co_await seconds(3);
    showProgress(true);
}

void VideoPlayerController::OnVideoEnd() {
    showProgress(false);
    VideoPlayerManager::instance->playNext();
}

void VideoPlayerController::OnLockBtnClick() {
    islock = !islock;
    lockImage->picture = lockSprite.at(islock);
    allButton->setShown(!islock);
}

void VideoPlayerController::ReplayOnOff() {
    replay = !replay;
    replayImg->picture = replaySprite.at(!replay);
    videoPlayer->isLooping = !replay;
}

void SeekBar::pressed() {
    Slider::pressed();
    player->StopProgress(true);
}

void SeekBar::released() {
    Slider::released();
    player->StopProgress(false);
}

}  // namespace tales
