// Who takes what is let go? Whoever is seen under the finger, at any part of him; in a stack the one who is meant, and neither
// his hat nor who stands on him. What falls is taken as if a finger had let it go.
#include "engine/collider.h"
#include "world/creature.h"
#include "world/ground.h"
#include "world/in_sight.h"
#include "world/props.h"
#include "world/spot.h"

namespace {

/// The spots on an object and below it that are found by touching it; other things below it have their own.
std::vector<Ref<Spot>> spotsOf(const Object& at, bool isWhole) {
    std::vector<Ref<Spot>> found;
    if (auto spot = at.get<Spot>()) found.push_back(spot);
    for (Object* one : at.children())
        if (one->isShown() && !one->isLeaving() && !one->get<Movable>() && (isWhole || !one->get<Collider>()))
            std::ranges::copy(spotsOf(*one, isWhole), std::back_inserter(found));
    return found;
}

}  // namespace

std::vector<Ref<Spot>> Movable::spots() const { return spotsOf(object(), true); }

void Movable::drop(Vec2 finger, Vec2 speed) {
    Ref<Spot> unwilling;
    for (auto& spot : spotsAt(finger)) {
        if (spot->wants(*this)) return putInto(*spot);
        if (!unwilling) unwilling = spot;
    }
    if (unwilling && unwilling->object().wholeGroup() == "UI") {
        beginFlight();
        run(hopOff(collidersAt(finger, {.group = "UI"})));
    } else {
        auto who = unwilling && fits(*unwilling) ? unwilling->holder() : nullptr;
        comeDownBefore(who, finger);
        auto seat = who && who->get<Creature>() && who->spot() ? who->object().getAbove<Stands>() : nullptr;
        bool isHidden = seat && standsAt && *standsAt > seat->position().y;  // behind an angler on his pier
        isHidden ? throwOut({-3, 3}) : letGo(speed);
    }
    if (unwilling) unwilling->refused(*this);
}

/// All that may take it, in the order in which they are asked.
std::vector<Ref<Spot>> Movable::spotsAt(Vec2 finger) const {
    std::vector<Ref<Spot>> found;
    auto add = [&](std::vector<Ref<Spot>> here, bool isThing = false) {
        // Of several seats a free one comes first, then the nearest one. Mouth and hand of somebody have their own order.
        auto rank = [&](auto& one) { return std::pair(one->isFull(), distance(one->position(), finger)); };
        if (!isThing || std::ranges::all_of(here, [](auto& one) { return one->pose == Pose::sit; }))
            std::ranges::stable_sort(here, {}, rank);
        for (auto& spot : here)
            if (!std::ranges::count(found, spot)) found.push_back(spot);
    };
    auto isOther = [&](const Collider& collider) { return !isBelow(collider.object(), object()); };

    for (auto& collider : collidersAt(finger, {.group = "UI"}))
        if (isOther(*collider)) add(spotsOf(collider->object(), false));
    if (!found.empty()) return found;  // nothing is put behind a panel
    // What it is held over counts before what its foot touches.
    for (auto [place, below] : {std::pair(middle(), finger), std::pair(position(), position())}) {
        auto near = collidersInBox(place, {0.1f, 0.3f});
        std::ranges::stable_partition(near, [&](auto& one) { return one->position().y <= place.y; });
        for (auto& collider : near)
            if (isOther(*collider) && collider->get<Movable>()) add(spotsOf(collider->object(), true), true);
        for (auto& collider : collidersAt(below))
            if (isOther(*collider) && !collider->get<Movable>()) add(spotsOf(collider->object(), false));
        for (auto& collider : collidersAt(below))  // an open door, or the whole oven about it, stands for what lies behind it
            if (auto door = collider->get<Shutter>(); door && door->isOpen) add(door->opens);
    }
    std::stable_partition(found.begin(), found.end(), [&](auto& spot) { return !spot->isLast(*this); });
    return found;
}

Ref<Spot> Movable::catcherAt(Vec2 foot) const {
    constexpr float reach = 0.3f;  // above the place itself, farther than anything falls in a frame
    for (auto& one : collidersAt(foot)) {
        bool isThing = bool(one->get<Movable>());
        if (!isThing && standsAt) continue;  // it comes down in front of it
        for (auto& spot : spotsOf(one->object(), isThing))
            if (foot.y < spot->position().y + reach && spot->catches(*this) && spot->wants(*this)) return spot;
    }
    return nullptr;
}
