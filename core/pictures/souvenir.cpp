/*
 * Photographs a part of the world, pops the print up in a frame in the middle of the main camera's
 * view, and puts it away after a while.
 */
#include "core/pictures/souvenir.h"

#include "core/sound_manager/sound_manager.h"

Routine Souvenir::take(Vec2 middle, float height) {
    constexpr int printWidth = 840, printHeight = 500;
    constexpr float admiring = 2.4f, largest = 1.2f, widthOfFrame = 9.7f;
    // The frame fills at most 85% of the view's width; from about 13.7 units on, the limit of 1.2
    // holds.
    const float size = std::min(largest, 0.85f * mainCamera()->view().size().x / widthOfFrame);
    lens->size = height / 2;
    lens->object().setPosition(middle);
    print->picture = Picture::from(photograph(*lens, printWidth, printHeight));
    ::play(shutter, {.overlaps = true});
    flash->colour.a = 0.8f;
    fade(flash, 0, 0.5f);
    frame->setPosition(mainCamera()->view().middle());
    frame->show();
    frame->setLocalScale(0.2f);
    co_await scaleTo(frame, size, 0.5f).ease(Ease::backOut);
    co_await seconds(admiring);
    co_await scaleTo(frame, 0, 0.3f);
    putAway();
}

void Souvenir::putAway() {
    motion::stopAll(frame);
    frame->hide();
    print->picture = {};
}
