#include "games/music/tales/film_player.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"
#include "games/music/tales/film_menu.h"

namespace tales {

namespace {

std::string timeText(float time) {
    int seconds = static_cast<int>(time);
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
    return text;
}

}  // namespace

void FilmPlayer::created() {
    videoPlayer->onOpened.listen(this, &FilmPlayer::onVideoPrepared);
    videoPlayer->onEnded.listen(this, &FilmPlayer::onVideoEnd);
    videoPlayer->onFailed.listen(this, [this] {
        showProgress(false);
        FilmMenu::instance->passOver();
    });
}

void FilmPlayer::enabled() {
    fillView();
    isPaused = false;
    playPauseButtonImage->picture = buttonPictures.at(0);
    showProgress(false);
    hideButtonsLater();
}

void FilmPlayer::hideButtonsLater() {
    hiding.stop();
    hiding = run(disableButton());
}

Routine FilmPlayer::disableButton() {
    if (isPaused) co_return;
    co_await seconds(2);
    while (isProgressStopped) co_await nextFrame();
    areButtonsHidden = true;
    enableDisableButton(false);
}

void FilmPlayer::enableDisableButton(bool enable) {
    lockButton->setShown(enable);
    if (!isLocked) allButton->setShown(enable);
}

/// The film is as large as it can be. On a tablet there is room below it, where heads are seen.
void FilmPlayer::fillView() {
    Vec2 view = mainCamera()->view().size();
    float height = std::min(view.y, view.x * 9 / 16), place = (view.y - height) * 0.22f, foot = place - height / 2;
    videoPlayer->area = view;
    videoPlayer->object().setLocalPosition({0, place});
    audience->setLocalPosition({0, (foot + 3.2f) * 1.3f});
}

void FilmPlayer::frame() {
    fillView();
    busy->setShown(videoPlayer->isWaiting());
    if (isProgressStopped) return;
    if (isPointerPressed() && !isPointerOverInterface()) checkSingleTap();
    if (!videoPlayer->isOpen()) return;
    slider->value = videoPlayer->position() / videoPlayer->length();
    currentTimeText->text = timeText(videoPlayer->position());
}

void FilmPlayer::checkSingleTap() {
    areButtonsHidden = !areButtonsHidden;
    enableDisableButton(!areButtonsHidden);
    if (!areButtonsHidden) hideButtonsLater();
}

void FilmPlayer::playPause() {
    isPaused = !isPaused;
    playPauseButtonImage->picture = buttonPictures.at(isPaused);
    if (isPaused) {
        hiding.stop();
        videoPlayer->pause();
    } else {
        videoPlayer->play();
        hideButtonsLater();
    }
}

void FilmPlayer::stopProgress(bool enable) {
    isProgressStopped = enable;
    playPause();
    videoPlayer->jump(slider->value * videoPlayer->length());
    if (enable) return;
    showProgress(false);
    seekComplete();
}

void FilmPlayer::showProgress(bool isShown) {
    if (!isShown) returning.stop();
    slider->object().setShown(isShown);
    timeViewer->setShown(isShown);
}

void FilmPlayer::onVideoPrepared() {
    curtain->play("open");
    showProgress(true);
    totalTimeText->text = timeText(videoPlayer->length());
}

void FilmPlayer::seekComplete() {
    returning.stop();
    returning = run(seekCompleteDelay());
}

Routine FilmPlayer::seekCompleteDelay() {
    co_await seconds(3);
    showProgress(true);
}

void FilmPlayer::onVideoEnd() {
    showProgress(false);
    FilmMenu::instance->playNext();
}

void FilmPlayer::onLockButtonClick() {
    isLocked = !isLocked;
    lockImage->picture = lockPictures.at(isLocked);
    allButton->setShown(!isLocked);
}

void FilmPlayer::replayOnOff() {
    playsNext = !playsNext;
    replayImage->picture = replayPictures.at(!playsNext);
    videoPlayer->isLooping = !playsNext;
}

void SeekBar::pressed() {
    Slider::pressed();
    player->stopProgress(true);
}

void SeekBar::released() {
    Slider::released();
    player->stopProgress(false);
}

}  // namespace tales
