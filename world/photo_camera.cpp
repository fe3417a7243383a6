#include "world/photo_camera.h"

#include "world/world.h"

void Photo::show(const Texture& photograph) {
    taken = photograph;
    picture->picture = Picture::from(taken);
}

void InstantCamera::started() {
    eye->groups = {""};  // without the buttons, which have a group
    flash->hide();
}

void InstantCamera::answer() {
    World::soundFrom("camera", position());
    punchScale(&object(), Vec2{0.08f, -0.08f}, 0.4f);
    moveLocal(button, button->localPosition() - Vec2{0, 0.1f}, 0.08f).loops(2, Loop::backAndForth);
    Texture picture = photograph(*eye, int(pixels.x), int(pixels.y));
    if (screen) screen->picture = Picture::from(picture);
    run(print(picture));
    flash->show();
    flash->colour.a = 0.9f;
    fade(flash, 0, 0.5f).then([this] { flash->hide(); });
}

Routine InstantCamera::print(Texture picture) {
    co_await seconds(1);
    auto made = photos.make(photo, slot->position());
    made->get<Photo>()->show(picture);
    made->putInto(*slot);
    World::soundFrom("slide-out", position());
    Vec2 size = made->object().localScale(), place = made->object().localPosition();
    number(0, 1, 1, [made, size, place, this](float out) {
        if (!made || made->spot() != slot) return;
        made->object().setLocalScale({size.x, size.y * std::max(out, 0.01f)});
        made->object().setLocalPosition(place * out);
    }).ease(Ease::linear);
    co_await seconds(1);
    if (made && made->spot() == slot) printed(*made);
}
