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
    film->onOpened.listen(this, &FilmPlayer::begin);
    film->onEnded.listen(this, &FilmPlayer::end);
    film->onFailed.listen(this, [this] {
        showProgress(false);
        FilmMenu::instance->passOver();
    });
}

void FilmPlayer::enabled() {
    fillView();
    isPaused = false;
    playSign->picture = playPictures.at(0);
    showProgress(false);
    hideButtonsLater();
}

void FilmPlayer::hideButtonsLater() {
    hiding.stop();
    hiding = run(waitToHide());
}

Routine FilmPlayer::waitToHide() {
    if (isPaused) co_return;
    co_await seconds(2);
    while (isSliderHeld) co_await nextFrame();
    areButtonsHidden = true;
    showButtons(false);
}

void FilmPlayer::showButtons(bool areShown) {
    lock->setShown(areShown);
    if (!isLocked) buttons->setShown(areShown);
}

/// The film is as large as it can be. On a tablet there is room below it, where heads are seen.
void FilmPlayer::fillView() {
    Vec2 view = mainCamera()->view().size();
    float height = film->bounds().size().y;
    if (height == 0) height = std::min(view.y, view.x * 9 / 16);  // most are so
    float place = (view.y - height) * 0.22f, foot = place - height / 2;
    film->area = view;
    film->object().setLocalPosition({0, place});
    audience->setLocalPosition({0, std::min(0.f, (foot + 3.2f) * 1.3f)});
}

void FilmPlayer::frame() {
    fillView();
    busy->setShown(film->isWaiting());
    if (isSliderHeld) return;
    if (isPointerPressed() && !isPointerOverInterface()) toggleButtons();
    if (!film->isOpen()) return;
    slider->value = film->position() / film->length();
    now->text = timeText(film->position());
}

void FilmPlayer::toggleButtons() {
    areButtonsHidden = !areButtonsHidden;
    showButtons(!areButtonsHidden);
    if (!areButtonsHidden) hideButtonsLater();
}

void FilmPlayer::playPause() {
    isPaused = !isPaused;
    playSign->picture = playPictures.at(isPaused);
    if (isPaused) {
        hiding.stop();
        film->pause();
    } else {
        film->play();
        hideButtonsLater();
    }
}

void FilmPlayer::holdSlider(bool isHeld) {
    isSliderHeld = isHeld;
    playPause();
    film->jump(slider->value * film->length());
    if (isHeld) return;
    showProgress(false);
    showProgressLater();
}

void FilmPlayer::showProgress(bool isShown) {
    if (!isShown) returning.stop();
    slider->object().setShown(isShown);
    times->setShown(isShown);
}

void FilmPlayer::begin() {
    if (FilmMenu::instance->isChanging()) return;    // the child has left it already
    if (isPaused && !film->isPaused()) playPause();  // the one before has ended under the finger on the slider
    curtain->play("open");
    showProgress(true);
    whole->text = timeText(film->length());
}

void FilmPlayer::showProgressLater() {
    returning.stop();
    returning = run(bringProgressBack());
}

Routine FilmPlayer::bringProgressBack() {
    co_await seconds(3);
    showProgress(true);
}

void FilmPlayer::end() {
    showProgress(false);
    FilmMenu::instance->playNext();
}

void FilmPlayer::toggleLock() {
    isLocked = !isLocked;
    lockSign->picture = lockPictures.at(isLocked);
    buttons->setShown(!isLocked);
}

void FilmPlayer::toggleReplay() {
    playsNext = !playsNext;
    replaySign->picture = replayPictures.at(!playsNext);
    film->isLooping = !playsNext;
}

void SeekBar::pressed() {
    Slider::pressed();
    player->holdSlider(true);
}

void SeekBar::released() {
    Slider::released();
    player->holdSlider(false);
}

}  // namespace tales
