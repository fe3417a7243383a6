// What does a finger take? What is seen under it: also in a stack, below a hat, in a hand, behind an open door, in a machine. All
// that answers a finger in a world is asked here first, so nothing else hands one on.
#include "world/finger_takes.h"

#include <ranges>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "world/creature.h"
#include "world/ground.h"
#include "world/in_sight.h"
#include "world/props.h"
#include "world/spot.h"
#include "world/world.h"

namespace {

/// What a holder is a part of: a door of its fridge.
const Object& wholeOf(const Object& holder) {
    const Object* whole = &holder;
    if (!holder.get<Movable>())
        for (auto at = holder.parent(); at; at = at->parent())
            if (at->get<Stands>() || at->get<Movable>()) whole = at.get();
    return *whole;
}

/// Whom it stands on, if the finger is below its foot: there he is seen, and it only reaches down.
Ref<Movable> seenBelow(const Movable& thing, Vec2 finger) {
    auto top = dynamic_cast<Top*>(thing.spot().get());
    return top && finger.y < thing.position().y ? top->holder() : nullptr;
}

/// What would be touched there without it.
Ref<Object> touchedBelow(const Movable& thing, Vec2 finger) {
    if (auto below = seenBelow(thing, finger))
        for (auto& one : collidersAt(finger))
            if (isBelow(one->object(), below->object()) && !isBelow(one->object(), thing.object())) return &one->object();
    return nullptr;
}

/// What somebody holds or wears is taken where it is seen. Right beside that he is, whose face it must not guard.
bool isTakenAt(const Movable& thing, Vec2 finger) {
    constexpr float beside = 0.12f;  // by how much a finger may miss it
    auto spot = thing.spot();
    auto who = spot ? spot->holder() : nullptr;
    if (!who || !who->get<Creature>()) return true;
    if (!spot->get<Hand>()) return boundsOf(thing.object()).holds(finger);
    return std::ranges::any_of(thing.object().allBelow<Sprite>(), [&](auto& picture) {
        return std::ranges::any_of(std::vector<Vec2>{{}, {beside, 0}, {-beside, 0}, {0, beside}, {0, -beside}},
                                   [&](Vec2 away) { return picture->isPaintedAt(finger + away); });
    });
}

/// What is in a holder and seen there; of a sitter only his head counts.
Ref<Object> contentAt(const Object& holder, Vec2 finger) {
    constexpr float tooLow = 0.2f;  // by how much small hands may miss what looks out over an edge
    auto& whole = wholeOf(holder);
    auto isUnderFinger = [&](const Movable& thing) {
        Rect seen = boundsOf(thing.object());
        if (thing.get<Creature>() && thing.spot()->pose == Pose::sit)
            return thing.get<Collider>()->holds(finger) && finger.y > mix(seen.min.y, seen.max.y, 0.4f);
        auto before = paintedBefore(thing.object(), whole);
        auto isInSight = [&](Vec2 place) {
            return seen.holds(place) && std::ranges::none_of(before, [&](auto& one) { return one->isPaintedAt(place); });
        };
        return !before.empty() && (isInSight(finger) || isInSight(finger + Vec2{0, tooLow}));
    };
    auto content = whole.allBelow<Movable>();
    for (auto& thing : std::views::reverse(content)) {
        auto collider = thing->get<Collider>();
        if (!thing->spot() || isBelow(holder, thing->object()) || !collider || !collider->isOn()) continue;
        if (!seenBelow(*thing, finger) && isTakenAt(*thing, finger) && isUnderFinger(*thing)) return &thing->object();
    }
    return nullptr;
}

/// Whoever is in it, for doors and windows that are open.
Ref<Object> behind(const Shutter& door, Vec2 finger) {
    for (auto& touched : collidersAt(finger)) {
        auto thing = touched->get<Movable>();
        auto holds = [&](auto& spot) { return isBelow(thing->object(), spot->object()); };
        if (thing && std::ranges::any_of(door.opens, holds) && isTakenAt(*thing, finger)) return &thing->object();
    }
    return nullptr;
}

/// A finger that rests at the edge throws nothing, though the view moves on under it.
Vec2 inView(Vec2 finger) {
    auto camera = mainCamera();
    return camera ? finger - camera->position() : finger;
}

}  // namespace

Ref<Object> meantInWorld(const Ref<Object>& touched, Vec2 finger) {
    auto thing = touched->get<Movable>();
    auto door = touched->get<Shutter>();
    auto other = thing ? touchedBelow(*thing, finger) : nullptr;
    if (!other) other = door && door->isOpen ? behind(*door, finger) : contentAt(*touched, finger);
    return other ? meantInWorld(other, finger) : touched;
}

void pressInstead(Ref<Object> thing) {
    thing = meantInWorld(thing, touchingFinger().position());
    handTouchTo(thing);
    for (size_t i = 0; thing && i < thing->allComponents().size(); i++)
        if (Component& one = *thing->allComponents()[i]; one.isOn() && !one.isLeaving()) one.pressed();
}

Ref<Movable> Movable::inFinger() {
    auto held = draggedObject();
    auto thing = held ? held->get<Movable>() : nullptr;
    return thing && thing->isCarried() ? thing : nullptr;
}

void Movable::takeFinger() {
    if (isPressed && isCarried()) return;  // by another finger
    handTouchTo(this);
    isPressed = true;
    Vec2 finger = touchingFinger().position();
    way.begin(inView(finger));
    lift();
    grip = position() - finger;
}

/// What falls or flies waits under the finger.
void Movable::pressed() {
    isPressed = true;
    if (isFalling()) stopRoutines();
    way.begin(inView(touchingFinger().position()));
    punchScale(&object(), own * 0.1f, 0.25f);
    if (auto world = World::instance.get()) World::soundFrom(world->touched, position());
}

void Movable::dragged() {
    if (!isPressed) return leanBy({});
    Vec2 finger = touchingFinger().position();
    way.follow(inView(finger));
    if (!isCarried() && touchingFinger().hasStayed) leanToFinger();
    if (!isCarried() && !touchingFinger().hasStayed) {
        if (World::isRestingThumb()) {
            isPressed = false;
            return isFalling() ? letGo() : void();
        }
        object().setLocalPosition(object().localPosition() + leaning);
        leanBy({});
        lift();
        standsAt.reset();
        grip = position() - finger;
    }
    if (isCarried()) carry(finger);
}

/// As long as it may only be tapped, it leans towards the finger where it is.
void Movable::leanToFinger() {
    if (World::isRestingThumb()) return;
    const Finger& finger = touchingFinger();
    Vec2 way = mainCamera()->toWorld(finger.pushing()) - mainCamera()->toWorld(finger.start);
    leanBy(object().parent() ? object().parent()->world().inverse().direction(way) : way);
}

void Movable::leanBy(Vec2 to) {
    auto sway = object().sway();
    sway.place += to - std::exchange(leaning, to);
    object().setSway(sway);
}

/// Its middle comes to the finger within a moment.
void Movable::carry(Vec2 finger) {
    grip = mix(grip, position() - middle(), 0.25f);
    setPosition(follow(finger + grip));
}

Vec2 Movable::follow(Vec2 place) const {
    Vec2 up = middle() - position();
    Rect area = mainCamera() ? mainCamera()->view() : World::area();
    Rect world = World::area();
    area = {{std::max(area.min.x, world.min.x), std::max(area.min.y, world.min.y)},
            {std::min(area.max.x, world.max.x), std::min(area.max.y, world.max.y)}};
    Vec2 at = area.shrunk(rim).nearest(place + up) - up;
    if (auto lowest = Ground::lowest(at.x); lowest && missed == Missed::falls) at.y = std::max(at.y, *lowest + 0.02f);
    return at;
}

void Movable::released() {
    constexpr float throwStrength = 5, fastest = 6;
    leanBy({});
    if (!std::exchange(isPressed, false)) return;
    if (isTouchLost()) return isCarried() || isFalling() ? letGo() : void();
    if (!isCarried()) return tapped();
    Vec2 finger = touchingFinger().position();
    carry(finger);  // a slow device has shown less of its way
    Vec2 speed = isThrown ? way.last(inView(finger)) * throwStrength : Vec2{};
    drop(finger, speed.length() > fastest ? speed.direction() * fastest : speed);
}

void Movable::tapped() {
    auto back = spot();
    if (back && back->tapped(*this)) return;
    lift();
    if (!back) tappedAt = position();
    if (!back || !back->wants(*this)) return letGo();
    putInto(*back);
    if (soundOnTap) World::soundFrom(soundOnTap, position());
}
