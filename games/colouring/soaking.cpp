#include "games/colouring/soaking.h"

#include "engine/collider.h"
#include "engine/group.h"
#include "games/colouring/alive.h"

namespace {

constexpr float soakingTime = 0.6f;
constexpr float smallHand = 1.6f;

Rect seenOf(const Object& thing) {
    auto visuals = thing.allBelow<Visual>();
    Rect box = visuals.at(0)->bounds();
    for (auto& visual : visuals) box = box.with(visual->bounds());
    return box;
}

void heedMask(const Object& coloured, Masked how) {
    for (auto& visual : coloured.allBelow<Visual>(true)) visual->masked = how;
}

/// How far the colour has to go.
float reach(const Rect& box, Vec2 from) {
    return Vec2{std::max(from.x - box.min.x, box.max.x - from.x), std::max(from.y - box.min.y, box.max.y - from.y)}.length();
}

}  // namespace

void soakIn(Ref<Object> paper, Ref<Object> coloured, Vec2 finger) {
    coloured->show();
    heedMask(*coloured, Masked::inside);
    auto blot = copyAt(objectTemplate("games/colouring/blot"), finger, coloured->parent());
    blot->setLocalScale(0);
    motion::scaleTo(blot, reach(seenOf(*paper), finger), soakingTime).ease(Ease::sineOut).then([=] {
        heedMask(*coloured, Masked::always);
        blot->destroy();
        paper->hide();
        for (auto& thing : coloured->allBelow<Alive>()) thing->greet();
    });
}

void makeTouchable(Object& thing) {
    Rect seen = seenOf(thing);
    Vec2 size{std::max(seen.size().x, smallHand), std::max(seen.size().y, smallHand)}, scale = thing.scale();
    auto box = thing.add<Box>();
    box->size = size * Vec2{1 / std::abs(scale.x), 1 / std::abs(scale.y)};
    box->offset = (seen.middle() - thing.position()) * Vec2{1 / scale.x, 1 / scale.y};
}
