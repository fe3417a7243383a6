/*
 * Shows the device camera's pictures and hands one of them to whoever called `open`. While
 * `isLive` is set, `frame` keeps the newest in `snap`; `take` stops that, so the last one stays as
 * the photo, and `redo` goes on. `disabled` closes the camera and calls `givenUp`, unless `use`
 * has cleared it.
 */
#include "core/pictures/take_photo_from_camera.h"

#include <cmath>

#include "engine/device/photos.h"

namespace {
constexpr Vec2 previewSize{5.6f, 4.2f};
}

bool TakePhotoFromCamera::open(std::function<void(const Texture&)> whenTaken, std::function<void()> whenGivenUp) {
    if (!photoCamera || !photoCamera->open()) return false;
    taken = std::move(whenTaken);
    givenUp = std::move(whenGivenUp);
    snap = {};
    view->picture = {};
    show();
    setLive(true);
    return true;
}

void TakePhotoFromCamera::setLive(bool to) {
    isLive = to;
    takeButton->setShown(isLive);
    redoButton->setShown(!isLive);
    useButton->setShown(!isLive);
}

/// Many cameras need a second until they see something.
void TakePhotoFromCamera::take() {
    if (snap) setLive(false);
}

void TakePhotoFromCamera::frame() {
    Texture seen = isLive ? photoCamera->see() : Texture();
    if (!seen) return;
    snap = seen;
    view->picture = Picture::from(snap);
    Vec2 size = view->picture.size();
    view->object().setLocalScale(std::min(previewSize.x / size.x, previewSize.y / size.y));
}

void TakePhotoFromCamera::use() {
    // Cleared before hiding, so that `disabled` does not report a picture as given up when one is
    // about to be handed over.
    if (snap) givenUp = {};
    hide();
    if (snap) taken(snap);
}

void TakePhotoFromCamera::disabled() {
    isLive = false;
    if (photoCamera) photoCamera->close();
    // Emptied before the call, so it is called once at most.
    auto call = std::exchange(givenUp, {});
    if (call && !isLeaving()) call();  // nobody waits for a picture in a scene that ends
}

/// Nobody is looked at while the app is put away.
void TakePhotoFromCamera::appPaused(bool isPaused) {
    if (!photoCamera) return;
    if (isPaused)
        photoCamera->close();
    else if (!photoCamera->open())
        hide();
}

Texture squareOf(const Texture& picture, int side, float share) {
    // 640 by 480 with a side of 100 and a share of 0.5 is scaled to 267 by 200, and the square is
    // cut from 83, 50 on.
    float scale = static_cast<float>(side) / static_cast<float>(std::min(picture.width(), picture.height())) / share;
    auto scaled = [&](int length) { return std::max(side, static_cast<int>(std::lround(static_cast<float>(length) * scale))); };
    Texture fitting = picture.scaled(scaled(picture.width()), scaled(picture.height())), square(side, side);
    int left = (fitting.width() - side) / 2, low = (fitting.height() - side) / 2;
    for (int y = 0; y < side; y++)
        for (int x = 0; x < side; x++) square.set(x, y, fitting.at(left + x, low + y));
    return square;
}
