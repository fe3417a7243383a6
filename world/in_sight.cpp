#include "world/in_sight.h"

#include "engine/collider.h"
#include "engine/group.h"
#include "world/creature.h"
#include "world/grower.h"
#include "world/props.h"

bool isBelow(const Object& one, const Object& other) {
    for (auto at = &one; at; at = at->parent().get())
        if (at == &other) return true;
    return false;
}

namespace {

/// Water falls past whoever stands below it, and hides nobody.
bool isDrop(const Sprite& picture) {
    auto above = picture.object().parent();
    return above && above->get<Shower>();
}

}  // namespace

std::vector<Ref<Sprite>> paintedBefore(const Object& thing, const Object& whole) {
    auto picture = thing.getBelow<Visual>();
    std::vector<Ref<Sprite>> all;
    for (auto& one : whole.allBelow<Sprite>())
        if (picture && !isBelow(one->object(), thing) && !isDrop(*one) && drawPlace(*picture) < drawPlace(*one))
            all.push_back(one);
    return all;
}

Routine lookOut(Ref<Movable> thing) {
    constexpr float settled = 1.7f, smallest = 0.5f, highest = 1.2f;
    auto picture = thing->object().getBelow<Visual>();
    do co_await seconds(settled);
    while (picture && !picture->isSeen());  // nothing is read ahead for it
    auto spot = thing->spot();
    auto holder = spot->holder();
    auto whole = spot->object().parent();
    bool isAsItShallBe = !spot->isOpen || spot->hangs || dynamic_cast<Grower*>(spot.get());
    if (isAsItShallBe || !whole || (holder && holder->get<Creature>())) co_return;
    auto collider = thing->get<Collider>();
    if (!picture || !collider || !collider->isOn()) co_return;  // a machine is at work on it
    Vec2 foot = thing->position();
    std::vector<Vec2> sight{picture->bounds().middle() - foot};
    if (auto figure = thing->get<Figure>()) {
        Vec2 mouth = figure->point("mouth"), left = figure->point("eye_l"), right = figure->point("eye_r");
        sight = {mouth - foot, left - foot, right - foot, mix(mouth, mix(left, right, 0.5f), 1.5f) - foot};
    }
    auto before = paintedBefore(thing->object(), *whole);
    // What only stands before it can be taken away.
    std::erase_if(before, [&](auto& one) { return one->object().template getAbove<Movable>() != holder; });
    auto isHidden = [&](float size, float up) {
        return std::ranges::any_of(sight, [&](Vec2 part) {
            Vec2 place = foot + part * size + Vec2{0, up};
            return isCutOff(thing->object(), place) ||
                   std::ranges::any_of(before, [&](auto& one) { return one->isPaintedAt(place); });
        });
    };
    if (!isHidden(1, 0)) co_return;
    float size = 1, up = 0;
    while (size > smallest && isHidden(size, 0)) size -= 0.05f;
    if (size > smallest) co_return void(thing->scaleTo(thing, thing->object().localScale() * size, 0.3f));
    while (up < highest && isHidden(1, up)) up += 0.1f;
    if (up < highest) thing->moveBy(thing, {0, up}, 0.3f).ease(Ease::backOut);
}
