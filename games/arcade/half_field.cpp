/*
 * Gives the two halves of the view, and moves or widens things outwards as the view outgrows a
 * tablet's.
 */
#include "games/arcade/half_field.h"

Rect partyField(int side) {
    Rect view = mainCamera()->view();
    float middle = view.middle().x;
    return side == 0 ? Rect{view.min, {middle, view.max.y}} : Rect{{middle, view.min.y}, view.max};
}

void InField::follow() {
    constexpr float tablet = 20 / 3.f;  // half of its view
    // A view 20 wide gives 10 - 6.67 = 3.33. Only the change since the last call is applied, so
    // repeated calls add nothing, and a shrinking view moves things back.
    float now = std::max(0.f, viewWidth() / 2 - tablet), more = now - gained;
    if (more == 0) return;
    gained = now;
    Vec2 place = object().localPosition();
    object().setLocalPosition(place + Vec2{place.x < 0 ? -more * share : more * share, 0});
    if (widening == 0) return;
    auto sprite = get<Sprite>();
    Vec2 scale = object().localScale();
    if (isElastic)
        object().setLocalScale({scale.x + more * widening / sprite->box().size().x, scale.y});
    else if (sprite->tiles.x > 0)
        sprite->tiles.x += more * widening / std::abs(scale.x);
    else
        sprite->stretch.x += more * widening / std::abs(scale.x);
}
