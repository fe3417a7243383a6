/*
 * Moves toppings from a panel to the ground they stay on. The maker copies its template into the
 * hand; a pull ends in letting go, a tap in a flight to the emptiest ground, which ends in letting
 * go as well. From there a topping either sticks to a ground, as a child of its holder, or falls
 * and is destroyed. Whether it is dropped and whether it has a flight goal tell the states apart,
 * and grounds read both to count and to find room.
 */
#include "core/toppings/topping.h"

#include <algorithm>

#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "core/toppings/pile.h"
#include "engine/collider.h"
#include "engine/game.h"
#include "engine/sprite.h"
#include "engine/touch.h"

// Sticking lowers a topping by this and coming off raises it by the same, so moving it often
// doesn't shift its order. A new one is lowered without having been raised, so the template's
// order is that of a topping in the hand.
constexpr int heldInFront = 400;

// ---- What they stay on

void ToppingGround::created() {
    if (!holder) holder = object().parent();
}

// Those in flight don't belong to the holder yet, so they are looked for everywhere and matched by
// their goal. Landing clears the goal before the topping sticks, so none counts twice.
int ToppingGround::count() const {
    auto lies = [](auto& one) { return one->isDropped; };
    auto comes = [area = get<Collider>()](auto& one) { return one->flightGoal && area->holds(*one->flightGoal); };
    return static_cast<int>(std::ranges::count_if(holder->allBelow<Topping>(), lies) +
                            std::ranges::count_if(findAll<Topping>(), comes));
}

bool ToppingGround::isCovered(Vec2 place) const {
    return std::ranges::any_of(coveredBy, [&](auto& one) { return one->holds(place); });
}

// Tries places on a spiral like that of sunflower seeds, from the middle outwards. With a pace of
// 1, number 4 lies 0.8 from the middle and number 25 lies 2 from it. The first place with a full
// pace of room wins; if there is none, the roomiest of the 80 does, and if none is usable, the
// middle.
Vec2 ToppingGround::freePlace(float pace) const {
    constexpr int places = 80;
    constexpr float goldenAngle = 137.5f;
    auto area = get<Collider>();
    Vec2 middle = area->bounds().middle(), best = middle;
    // Below any distance, so that even a place right on another topping is better than none found
    // yet.
    float room = -1;
    for (int i = 0; i < places && room < pace; i++) {
        Vec2 place = middle + turned({pace * 0.4f * std::sqrt(static_cast<float>(i)), 0}, goldenAngle * static_cast<float>(i));
        if (!area->holds(place) || isCovered(place)) continue;
        // Room beyond a pace doesn't count, which lets the search end at the first place that has
        // it.
        float nearest = pace;
        for (auto& one : holder->allBelow<Topping>())
            if (one->isDropped) nearest = std::min(nearest, distance(one->position(), place));
        for (auto& one : findAll<Topping>())
            if (one->flightGoal) nearest = std::min(nearest, distance(*one->flightGoal, place));
        // Between equal places the earlier stays, which is nearer to the middle.
        if (nearest <= room) continue;
        room = nearest;
        best = place;
    }
    return best;
}

// Only what lies still and could be moved, or has no collider at all, may go; the limit on their
// number is in the template in pile.h.
void ToppingGround::removeHidden() {
    auto pile = holder->allBelow<Topping>();
    std::erase_if(pile, [](auto& one) {
        auto collider = one->template get<Collider>();
        return !one->isDropped || (collider && !collider->isOn());  // that one stays for good
    });
    for (auto& one : hiddenInPile(pile)) one->destroy();
}

// Walks from the place towards the middle, a twentieth of the way at a time, until the ground
// holds it. On a ground 4 wide, 2.4 from the middle becomes 2.28, 2.16, 2.04 and then 1.92, which
// is held. An inner share of 0.8 tests 1.6 as if it were 2, so things stay off the rim.
Vec2 ToppingGround::nearestPlace(Vec2 place) const {
    constexpr int steps = 20;
    auto area = get<Collider>();
    Vec2 middle = area->bounds().middle();
    for (int i = 0; i < steps; i++) {
        Vec2 way = (place - middle) * (1 - static_cast<float>(i) / steps);
        if (area->holds(middle + way / inner)) return middle + way;
    }
    return place;
}

// ---- A topping

void Topping::follow(Vec2 finger) { setPosition(finger); }

/// The one under its middle, or else one that it only touches.
Ref<ToppingGround> Topping::groundBelow() const {
    Ref<ToppingGround> touched;
    for (auto& collider : collidersInBox(position(), object().localScale())) {
        auto ground = collider->get<ToppingGround>();
        if (!ground || !belongsOn(*ground) || ground->isCovered(position())) continue;
        if (collider->holds(position())) return ground;
        if (!touched) touched = ground;
    }
    return touched;
}

void Topping::letGo() {
    if (auto ground = groundBelow()) {
        setPosition(ground->nearestPlace(position()));
        return stickTo(ground);
    }
    playWrong();
    Drag::onRefused(this);
    fall();
}

// Leaves its ground first, so that it neither moves with it nor counts there, and turns its
// collider off so that no finger catches it on the way. It hops up by 1, drops by 10 and is gone
// after 1.6 seconds.
void Topping::fall() {
    comeOff();
    if (auto collider = get<Collider>()) collider->setOn(false);
    moveBy(this, {0, 1}, 0.1f).then([this] { moveBy(this, {0, -10}, 1.5f).ease(Ease::quadIn).then([this] { destroy(); }); });
}

void Topping::stickTo(Ref<ToppingGround> ground) {
    playRight();
    isDropped = true;
    object().setParent(ground->holder);
    // Set after the parent, since this scale is relative to the holder.
    object().setLocalScale(stuckSize);
    if (ground->cutsOff) get<Sprite>()->masked = Masked::inside;
    shiftOrder(this, -heldInFront);
    punchScale(this, {0.2f, 0.2f}, 0.3f);
    Drag::onAccepted(this);
    // Comes last: the new topping must already be dropped and in the holder to count as one of the
    // pile and to cover others.
    ground->removeHidden();
}

void Topping::flyTo(Ref<ToppingGround> ground) {
    constexpr float height = 1.2f;
    auto collider = get<Collider>();
    // Nine tenths of its width, but at least 0.9: a topping 1.5 wide keeps 1.35 from the others,
    // one 0.5 wide keeps 0.9.
    float pace = 0.9f * (collider ? std::max(1.f, collider->bounds().size().x) : 1);
    // The goal is kept throughout the flight, so that the next topping sent off finds this place
    // taken.
    flightGoal = ground->freePlace(pace);
    jump(this, *flightGoal, height, 1, 0.4f).then([this] {
        flightGoal.reset();
        landed();
    });
}

/// From now on it is no part of what it was on.
bool Topping::comeOff() {
    // Tells whether it was lying somewhere, so a press on one in flight changes nothing and isn't
    // reported as held.
    if (!std::exchange(isDropped, false)) return false;
    object().setParent(nullptr);
    if (auto sprite = get<Sprite>(); sprite && sprite->masked == Masked::inside) sprite->masked = Masked::always;
    shiftOrder(this, heldInFront);
    return true;
}

void Topping::pressed() {
    grip = position() - touchingFinger().position();
    if (comeOff()) Drag::onHeld(this);
}

// One that flies by itself doesn't follow the finger, and letting go of it mustn't end its flight.
void Topping::dragged() {
    if (!isDropped && !flightGoal) follow(touchingFinger().position() + grip);
}

void Topping::released() {
    if (!isDropped && !flightGoal) letGo();
}

// ---- The panel

void ToppingMaker::pressed() {
    playClick();
    taken = copyAt(item, touchingFinger().position())->get<Topping>();
    // Done before the hook below, so that whoever overrides it gets a topping with its picture.
    if (auto sprite = taken->get<Sprite>(); sprite && !sprite->picture) sprite->picture = get<Sprite>()->picture;
    made(taken);
    Drag::onHeld(taken);
}

void ToppingMaker::dragged() {
    if (taken) taken->follow(touchingFinger().position());
}

void ToppingMaker::released() {
    if (!taken) return;
    auto grounds = findAll<ToppingGround>();
    std::erase_if(grounds, [this](auto& one) { return !taken->belongsOn(*one); });
    // Of equal counts the first ground wins: with 2, 1 and 1 it is the second. Counts include
    // toppings in flight, so quick taps are shared out.
    auto emptiest = std::ranges::min_element(grounds, {}, [](auto& one) { return one->count(); });
    // Only a finger that stayed in place and wasn't interrupted counts as a tap. Without a fitting
    // ground even a tap lets go, and the topping falls unless a ground is below it.
    touchingFinger().hasStayed && !isTouchLost() && emptiest != grounds.end() ? taken->flyTo(*emptiest) : taken->letGo();
    taken = nullptr;
}
