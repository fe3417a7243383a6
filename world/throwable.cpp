#include "world/throwable.h"

#include "engine/body.h"
#include "engine/collider.h"
#include "world/ground.h"
#include "world/world.h"

std::string Throwable::mistakeInScene() const { return get<Body>() ? Movable::mistakeInScene() : "what is thrown needs a body"; }

void Throwable::shoot(Vec2 speed) {
    shot = speed;
    letGo();
}

/// Nothing rolls for ever, and what was squeezed through a wall comes down again inside. What others push goes on lying in
/// front of what stands further back.
void Throwable::frame() {
    constexpr float braking = 0.98f, rim = 3, still = 0.05f;
    auto body = get<Body>();
    body->spin *= braking;
    auto world = World::instance.get();
    bool isNew = world && world->isQuiet();  // those below it may have come after it
    if (isLoose() && !isFalling() && (isNew || body->speed.length() > still)) lieOnItsEdge();
    Vec2 at = middle();
    Rect area = World::area();
    if (body->kind != BodyKind::free || area.holds(at)) return;
    setPosition({std::clamp(at.x, area.min.x + rim, area.max.x - rim), area.max.y - rim - (at.y - position().y)});
    body->speed = {};
}

/// Where it lies, its lowest edge is its foot. On top of others it is as near as they are.
void Throwable::lieOnItsEdge() {
    constexpr float near = 0.5f, nearer = 0.0001f;
    auto collider = get<Collider>();
    if (!collider) return;
    Rect lies = collider->bounds();
    float depth = World::depthAt(lies.min.y);
    for (auto& one : collidersInBox({lies.middle().x, lies.min.y}, {lies.size().x, 2 * near}))
        if (auto below = one->get<Throwable>();
            below && below->isLoose() && !below->isFalling() && one->bounds().min.y < lies.min.y - near)
            depth = std::min(depth, below->object().depth() - nearer);
    object().setDepth(depth);
}

/// Held or put somewhere, it is in nobody's way. In the hand it comes upright.
void Throwable::moved() {
    auto body = get<Body>();
    body->kind = isLoose() ? BodyKind::free : BodyKind::moved;
    for (auto& one : object().allComponents())
        if (auto collider = dynamic_cast<Collider*>(one.get())) collider->isTrigger = !isLoose();
    if (isLoose() && !isFalling()) lieOnItsEdge();
    if (isLoose()) return;
    body->speed = {};
    body->spin = 0;
    if (!isCarried()) return;
    float turn = std::remainder(object().localTurn(), 360.f);
    setOwnTurn(0);
    object().setLocalTurn(turn);
    turnTo(this, 0, 0.3f);
}

/// No finger presses it into the floor.
Vec2 Throwable::follow(Vec2 place) const {
    Vec2 at = Movable::follow(place);
    auto collider = get<Collider>();
    auto lowest = Ground::lowest(at.x);
    if (collider && lowest) at.y = std::max(at.y, *lowest + position().y - collider->bounds().min.y);
    return at;
}

Routine Throwable::missing(Vec2 speed) {
    constexpr float strength = 3.5f, slow = 0.6f, calm = 0.25f;
    auto body = get<Body>();
    body->speed = shot ? *std::exchange(shot, {}) : speed * strength;
    for (float still = 0; still < calm; still = body->speed.length() < slow ? still + frameLength : 0) co_await nextFrame();
    setOwnTurn(object().localTurn());
    lieAt(position());
}

// ---- Water

std::string Pool::mistakeInScene() const {
    auto collider = get<Collider>();
    return collider && collider->isTrigger ? "" : "water needs a collider that is a trigger";
}

float Pool::surfaceAt(float) const { return get<Collider>()->bounds().max.y; }

void Pool::contactBegan(Collider& other) {
    auto thing = other.get<Throwable>();
    if (!thing || !thing->isLoose() || other.get<Body>()->speed.y > -3) return;
    Vec2 place{thing->middle().x, surfaceAt(thing->middle().x)};
    if (splash) World::effectAt(splash, place);
    World::soundFrom(sound, place);
}

void Pool::contactStays(Collider& other) {
    constexpr float braking = 0.97f, lift = 17.5f, pull = 3, balance = 0.56f;  // at which it carries them
    auto thing = other.get<Throwable>();
    if (!thing || !thing->isLoose()) return;
    auto body = other.get<Body>();
    body->speed *= braking;
    body->spin *= braking;
    Rect water = get<Collider>()->bounds(), lies = other.bounds();
    if (thing->floats == Throwable::Floats::sinks) return body->push({0, -pull * body->mass});
    // A third of what floats looks out; what hovers does so half way down.
    float level = thing->floats == Throwable::Floats::floats ? surfaceAt(lies.middle().x) + lies.size().y * 0.35f
                                                             : water.middle().y + lies.size().y / 2;
    float below = std::clamp(level + balance - lies.max.y, 0.f, 1.f);
    body->push({0, lift * below * body->mass});
}
