#include "rewards/ticket_playroom/magnet_crane/magnet_crane.h"

#include <algorithm>

#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/device/vibration.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "rewards/toys/toys.h"
#include "world/world.h"

namespace ticket_playroom {

constexpr Vec2 ownPoles{0, -4.4f};  // as seen from the magnet

// ---- The trolley

void CraneTrolley::drawTowards(float x) {
    constexpr float slack = 1.5f, share = 0.12f;
    float way = x - position().x;
    if (std::abs(way) > slack) travel(travelled() + (way - std::copysign(slack, way)) * share);
}

void CraneTrolley::frame() {
    constexpr float degrees = 60;  // for each unit of rope
    PushCar::frame();
    float now = object().getAbove<Rope>()->stretch();
    winch->setLocalTurn(winch->localTurn() + (now - std::exchange(rope, now)) * degrees);
}

// ---- The magnet

CraneMagnet::CraneMagnet() {
    takes = "Throwable";
    room = 4;
    whenFull = WhenFull::refuses;
    size = 0.85f;
}

bool CraneMagnet::isMagnetic(const Movable& thing) {
    auto toy = thing.get<PlayroomToy>();
    return toy ? toy->kind().isMagnetic : thing.object().tag == "iron";
}

bool CraneMagnet::wants(const Movable& thing) const { return isMagnetic(thing) && Spot::wants(thing); }

Vec2 CraneMagnet::poles() const { return object().world()(ownPoles); }
Rope& CraneMagnet::rope() const { return *object().getAbove<Rope>(); }

void CraneMagnet::started() {
    constexpr float beat = 0.3f;
    Spot::started();
    every(beat, beat, [this] { seek(); });
}

void CraneMagnet::seek() {
    constexpr float reach = 2.5f, sight = 12;
    bool isTempted = false;
    beloved = nullptr;
    for (auto& one : collidersInCircle(poles(), sight)) {
        auto thing = one->get<Throwable>();
        if (!thing || thing->spot() == this || !isMagnetic(*thing)) continue;
        if (thing->spot() && !isHeld) continue;  // only the child takes it off the train
        if (!beloved || thing->isCarried()) beloved = thing;
        Vec2 nearest = one->bounds().nearest(poles());
        if (distance(nearest, poles()) > reach) continue;
        World::effectAt(sparks, nearest);
        if (thing->isCarried())
            isTempted = true;
        else if (wants(*thing))
            attract(*thing);
    }
    if (isTempted) tremble();
    get<Animator>()->setFlag("greedy", isTempted);
}

void CraneMagnet::tremble() {
    shake(&object(), {0.16f, 0.1f}, 0.3f);
    vibrate(0.3f, 0.4f);
    World::soundFrom("rattle", position());
}

void CraneMagnet::attract(Movable& thing) {
    Vec2 from = thing.position();
    thing.putInto(*this);
    Vec2 place = thing.object().localPosition();
    thing.setPosition(from);
    moveLocal(&thing, place, 0.1f).ease(Ease::quadIn);
    get<Animator>()->play("snap");
    World::soundFrom("lever-clack", position());
}

/// In a bunch, each by its upper edge.
void CraneMagnet::came(Movable& thing) {
    constexpr std::array<Vec2, 4> places{{{-1, 0.3f}, {1.1f, 0.2f}, {-0.3f, -1.2f}, {0.9f, -1.9f}}};
    size_t free = 0;
    while (bunch.at(free)) free++;
    bunch[free] = &thing;
    float top = thing.get<Sprite>()->box().max.y * thing.object().localScale().y;
    thing.object().setLocalPosition(ownPoles + places[free] - Vec2{0, top});
}

void CraneMagnet::left(Movable& thing) { std::ranges::replace(bunch, Ref<Movable>(&thing), Ref<Movable>()); }

void CraneMagnet::frame() {
    constexpr float way = 0.17f, pace = 0.15f;
    Vec2 to = beloved ? (beloved->middle() - pupils->position()).direction() * way : Vec2{};
    pupils->setLocalPosition(mix(pupils->localPosition(), to, pace));
}

// ---- In the finger

void CraneMagnet::pressed() {
    isHeld = true;
    pace = 0;
    grip = position() - touchingFinger().position();
    rope().pulled = &object();
    World::soundFrom("ratchet", position());
}

void CraneMagnet::dragged() {
    constexpr float longest = 14, lowest = -3.2f;
    if (!isHeld) return;
    Vec2 to = touchingFinger().position() + grip;
    to.y = std::max(to.y, lowest);
    Vec2 next = mix(position(), to, 0.4f);
    pace = mix(pace, next.x - position().x, 0.3f);
    setPosition(next);
    trolley->drawTowards(position().x);
    if (rope().stretch() > longest) letGo();
}

void CraneMagnet::released() { letGo(); }

void CraneMagnet::letGo() {
    if (!std::exchange(isHeld, false)) return;
    constexpr float nudge = 14, strength = 150, widest = 55;  // degrees
    rope().swingOn(isTap() ? nudge : std::clamp(pace * strength, -widest, widest));
    World::soundFrom("whoosh", position());
}

}  // namespace ticket_playroom
