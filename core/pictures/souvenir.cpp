#include "core/pictures/souvenir.h"

#include "core/sound_manager/sound_manager.h"

Routine Souvenir::take(Vec2 middle) {
    constexpr int width = 840, height = 500;
    constexpr float admiring = 2.4f;
    lens->object().setPosition(middle);
    print->picture = Picture::from(photograph(*lens, width, height));
    ::play(shutter, {.overlaps = true});
    flash->colour.a = 0.8f;
    fade(flash, 0, 0.5f);
    frame->setPosition(mainCamera()->view().middle());
    frame->show();
    frame->setLocalScale(0.2f);
    co_await scaleTo(frame, 1, 0.5f).ease(Ease::backOut);
    co_await seconds(admiring);
    co_await scaleTo(frame, 0, 0.3f);
    putAway();
}

void Souvenir::putAway() {
    motion::stopAll(frame);
    frame->hide();
    print->picture = {};
}
