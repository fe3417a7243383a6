/*
 * Fills the view with the coloured page and lets its things dance there. After the page has grown,
 * those cut off at a side step in, and then a loop repeats a wave of hops, a change of light and a
 * change of places. The loop has no end of its own, so the show lasts until it is stopped from
 * outside, and leaving shrinks the page back to its place.
 */
#include "games/colouring/colouring_pad/picture_dance.h"

#include <array>

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "games/colouring/alive.h"

namespace colouring_pad {

Routine PictureDance::play() {
    constexpr float growing = 0.8f, pause = 2.5f;
    auto sheet = createObject("Sheet", stage);
    sheet->setPosition(pagePlace);
    auto sky = createObject("Sky", sheet);
    sky->add<Sprite>()->picture = Picture("sky");
    sky->setLocalScale({1, ColouringPage::size.y / 10});
    auto meadow = createObject("Meadow", sheet);
    meadow->add<Sprite>()->picture = Picture("meadow");
    meadow->setLocalPosition({0, -2.4f});
    co_await makePage(sheet);
    meadow->setShown(!page->object().child("Ground"));
    ::play(AudioClip("whoosh"));
    move(sheet, {}, growing).ease(Ease::sineInOut);
    co_await scaleTo(sheet, fullView, growing).ease(Ease::sineInOut);
    // Has to wait for the growing, as it compares the things with the edges of the view.
    stepIn();
    hour = 0;
    while (true) {
        co_await wave();
        passTime();
        changePlaces();
        co_await seconds(pause);
    }
}

void PictureDance::passTime() {
    constexpr float fading = 1.5f;
    constexpr std::array lights{Colour{0.95f, 0.72f, 0.95f}, Colour{0.46f, 0.42f, 0.8f}, Colour{1, 1, 1}};
    // The show begins in plain daylight, so the list starts with the evening and has white last.
    // The fourth call is evening again.
    Colour light = lights[hour++ % lights.size()];
    auto sheet = stage->child("Sheet");
    for (auto& land :
         {sheet->child("Sky"), sheet->child("Meadow"), page->object().child("Ground"), page->object().child("Paint")})
        if (auto sprite = land ? land->get<Sprite>() : nullptr) tint(sprite, light.faded(sprite->colour.a), fading);
}

/// Who is cut off at a side comes into view, and what floats up there also keeps clear of the buttons.
void PictureDance::stepIn() {
    constexpr float edge = 0.2f, buttons = 3.9f, air = 1.5f, walking = 0.6f;
    Rect view = mainCamera()->view();
    for (auto& one : page->things()) {
        Rect box = boundsOf(*one);
        // What has its middle outside is left where it is.
        if (!view.holds(box.middle())) continue;
        float left = view.min.x + (box.min.y > air ? buttons : edge), right = view.max.x - edge;
        // Being cut off at the left goes first. With a view from -8 to 8, a low thing that begins
        // at -9 moves by 1.2, and one that ends at 8.5 by -0.7. Who fits gets 0 and stays.
        float by = box.min.x < left ? left - box.min.x : std::min(0.f, right - box.max.x);
        if (by != 0) moveBy(one, {by, 0}, walking).ease(Ease::sineInOut);
    }
}

/// One after the other hops, from the left to the right.
Routine PictureDance::wave() {
    constexpr float apart = 0.13f, pause = 1;
    auto row = page->things();
    // Sorted anew for each wave, as they change places in between.
    std::ranges::sort(row, {}, [](auto& one) { return one->position().x; });
    for (auto& one : row) {
        // Who is out of view is passed over without a pause, so the wave has no gap.
        if (!mainCamera()->view().holds(one->position())) continue;
        one->get<Alive>()->cheer();
        ::play(AudioClip("pop"), {.overlaps = true});
        co_await seconds(apart);
    }
    co_await seconds(pause);
}

Routine PictureDance::leave() {
    constexpr float time = 0.5f;
    auto sheet = stage->child("Sheet");
    move(sheet, pagePlace, time).ease(Ease::sineInOut);
    co_await scaleTo(sheet, 1, time).ease(Ease::sineInOut);
}

}  // namespace colouring_pad
