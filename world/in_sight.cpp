#include "world/in_sight.h"

#include <ranges>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "world/creature.h"
#include "world/ground.h"
#include "world/grower.h"
#include "world/hand_on.h"
#include "world/props.h"
#include "world/spot.h"
#include "world/world.h"

bool isBelow(const Object& one, const Object& other) {
    for (auto at = &one; at; at = at->parent().get())
        if (at == &other) return true;
    return false;
}

namespace {

/// A picture that hides what lies behind it.
class Cover {
public:
    explicit Cover(Ref<Sprite> sprite) : sprite(std::move(sprite)) {}
    bool isPaintedAt(Vec2 place);
    /// What only stands before it can be taken away.
    bool isPartOf(const Ref<Movable>& holder) const { return sprite->object().getAbove<Movable>() == holder; }

private:
    Ref<Sprite> sprite;
    Texture pixels;  ///< read when they are needed
};

bool Cover::isPaintedAt(Vec2 place) {
    Rect box = sprite->box();
    Vec2 at = sprite->object().world().inverse()(place);
    if (!box.holds(at) || sprite->colour.a < 0.5f) return false;
    if (!pixels) pixels = sprite->picture.texture();
    Vec2 share{(at.x - box.min.x) / box.size().x, (at.y - box.min.y) / box.size().y};
    if (sprite->mirrorX) share.x = 1 - share.x;
    auto pixel = [](float share, int count) { return std::min(count - 1, static_cast<int>(share * static_cast<float>(count))); };
    return pixels.at(pixel(share.x, pixels.width()), pixel(share.y, pixels.height())).a > 127;
}

/// Water falls past whoever stands below it, and hides nobody.
bool isDrop(const Sprite& picture) {
    auto above = picture.object().parent();
    return above && above->get<Shower>();
}

/// What of the whole that it belongs to is painted in front of it.
std::vector<Cover> paintedBefore(const Object& thing, const Object& whole) {
    auto picture = thing.getBelow<Visual>();
    std::vector<Cover> all;
    for (auto& one : whole.allBelow<Sprite>())
        if (picture && !isBelow(one->object(), thing) && !isDrop(*one) && drawPlace(*picture) < drawPlace(*one))
            all.emplace_back(one);
    return all;
}

/// What a holder is a part of: a door of its fridge.
const Object& wholeOf(const Object& holder) {
    const Object* whole = &holder;
    if (!holder.get<Movable>())
        for (auto at = holder.parent(); at; at = at->parent())
            if (at->get<Stands>() || at->get<Movable>()) whole = at.get();
    return *whole;
}

}  // namespace

bool isTakenAt(const Movable& thing, Vec2 finger) {
    constexpr float beside = 0.12f;  // by how much a finger may miss it
    auto spot = thing.spot();
    auto who = spot ? spot->holder() : nullptr;
    if (!who || !who->get<Creature>()) return true;
    if (!spot->get<Hand>()) return boundsOf(thing.object()).holds(finger);
    return std::ranges::any_of(thing.object().allBelow<Sprite>(), [&](auto& picture) {
        Cover seen(picture);
        return std::ranges::any_of(std::vector<Vec2>{{}, {beside, 0}, {-beside, 0}, {0, beside}, {0, -beside}},
                                   [&](Vec2 away) { return seen.isPaintedAt(finger + away); });
    });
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
    std::erase_if(before, [&](auto& one) { return !one.isPartOf(holder); });
    auto isHidden = [&](float size, float up) {
        return std::ranges::any_of(before, [&](auto& one) {
            return std::ranges::any_of(sight, [&](Vec2 place) { return one.isPaintedAt(foot + place * size + Vec2{0, up}); });
        });
    };
    if (!isHidden(1, 0)) co_return;
    float size = 1, up = 0;
    while (size > smallest && isHidden(size, 0)) size -= 0.05f;
    if (size > smallest) co_return void(thing->scaleTo(thing, thing->object().localScale() * size, 0.3f));
    while (up < highest && isHidden(1, up)) up += 0.1f;
    if (up < highest) thing->moveBy(thing, {0, up}, 0.3f).ease(Ease::backOut);
}

void comeForward(Ref<Movable> bottom) {
    while (auto spot = bottom->spot()) {
        bottom = spot->holder();
        if (!bottom) return;
    }
    if (bottom->isCarried()) return;
    Vec2 foot = bottom->position();
    auto ground = bottom->missed == Missed::falls ? Ground::at(foot) : nullptr;
    if (ground && ground->openPlace(*bottom, foot).y < foot.y) bottom->letGo();
}

bool Movable::pressContent(const Object& holder) {
    constexpr float tooLow = 0.2f;  // by how much small hands may miss what looks out over an edge
    Vec2 finger = touchingFinger().position();
    auto& whole = wholeOf(holder);
    auto isUnderFinger = [&](const Movable& thing) {
        Rect seen = boundsOf(thing.object());
        if (thing.get<Creature>() && thing.spot()->pose == Pose::sit)
            return thing.get<Collider>()->holds(finger) && finger.y > mix(seen.min.y, seen.max.y, 0.4f);
        auto before = paintedBefore(thing.object(), whole);
        auto isInSight = [&](Vec2 place) {
            return seen.holds(place) && std::ranges::none_of(before, [&](auto& one) { return one.isPaintedAt(place); });
        };
        return !before.empty() && (isInSight(finger) || isInSight(finger + Vec2{0, tooLow}));
    };
    auto content = whole.allBelow<Movable>();
    for (auto& thing : std::views::reverse(content)) {
        auto spot = thing->spot();
        auto collider = thing->get<Collider>();
        if (!spot || isBelow(holder, thing->object()) || !collider || !collider->isOn()) continue;
        if (!isTakenAt(*thing, finger) || !isUnderFinger(*thing)) continue;
        if (thing->isPressed) return true;  // by another component of the same holder
        pressInstead(thing);
        return true;
    }
    return false;
}

namespace {
/// A plate hides nothing that is larger, nor does a door that is wound up.
bool isHiddenBy(const Ref<Collider>& one, Vec2 middle) {
    auto isBefore = [&](auto& picture) { return picture->bounds().holds(middle); };
    return std::ranges::any_of(one->object().allBelow<Visual>(), isBefore) && std::ranges::count(collidersAt(middle), one);
}
}  // namespace

Vec2 Ground::openPlace(const Movable& thing, Vec2 place) const {
    Rect ground = area();
    bool isFromAbove = place.y == ground.max.y;
    if (isFromAbove) {
        place.y -= front;
        if (auto inner = at(place); inner && inner->front > 0) place.y = inner->area().max.y - inner->front;
    }
    auto pile = thing.object().allBelow<Movable>();
    auto collidersAbout = [&] {
        std::vector<Ref<Collider>> all;
        for (auto& one : pile)
            if (auto own = one->get<Collider>(); own && own->isOn())
                std::ranges::copy(collidersInBox(place + one->middle() - thing.position(), own->bounds().size() * 0.5f),
                                  std::back_inserter(all));
        return all;
    };
    for (bool isHidden = true; std::exchange(isHidden, false);)
        for (auto& one : collidersAbout()) {
            auto other = one->object().getAbove<Movable>();
            // What the child puts behind somebody stays there, but not behind what always comes back.
            if (other && (std::ranges::count(pile, other) || (!isFromAbove && other->missed != Missed::fliesHome))) continue;
            Vec2 before{place.x, World::heightAt(one->object().depth()) - 0.03f};
            auto there = at(before);
            if (before.y >= place.y - 0.03f || !there) continue;
            bool isBelow = there->area().max.y < ground.min.y;  // it would fall off a roof, a stage or a counter
            if (isBelow && !isHiddenBy(one, place + thing.middle() - thing.position())) continue;
            place = before;
            isHidden = true;
        }
    return place;
}
