#include "town/airport/airport.h"

#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "world/world.h"

namespace airport {

// ---- The way up to the tower

void Escalator::ended(Spot& step) {
    auto rider = step.first();
    if (!rider) return;
    onArrived(rider);
    if (rider && rider->spot() == &step) step.pushOut(*rider);
}

void EscalatorControls::started() { escalator->onArrived.listen(this, &EscalatorControls::reachedTop); }

void EscalatorControls::reachedTop(Ref<Movable> rider) {
    bool isFree = !seat->first() && !(coming && coming->isFalling());
    if (!escalator->goesUp() || !isFree || !seat->wants(*rider)) return;
    coming = rider;
    rider->flyTo(*seat);
}

void EscalatorControls::turnRound() {
    escalator->turnRound();
    turnLever(directionLever, escalator->goesUp());
    turnTo(arrow, escalator->goesUp() ? 0 : 180, 0.3f);
}

void EscalatorControls::changePace() {
    escalator->changePace();
    turnLever(speedLever, escalator->isFast());
    fast->setShown(escalator->isFast());
    slow->setShown(!escalator->isFast());
}

void EscalatorControls::turnLever(Ref<Object> lever, bool isUp) {
    moveLocal(lever, {lever->localPosition().x, isUp ? 1.3f : 0.65f}, 0.3f);
    World::soundFrom("click", lever->position());
}

// ---- What flies

Routine Helicopter::missing(Vec2) {
    co_await run(fly(pad + Vec2{0, 1.2f}, pace));
    co_await move(this, pad, 0.5f);
    lieAt(pad);
}

void Plane::started() {
    Rail::started();
    startPlace = position();
    size = object().localScale();
    depth = object().depth();
}

void Plane::released() {
    Rail::released();
    if (!isTouchLost() && !isPointerOverInterface()) takeOff();
}

void Plane::takeOff() {
    if (!isFlying()) flight = run(fly());
}

void Plane::setReady(bool isReady) {
    get<Collider>()->setOn(isReady);
    for (auto& seat : seats) seat->open(isReady);
    get<Animator>()->play(isReady ? "idle" : "play");
    isReady ? World::endLoop("propeller", object()) : World::loop("propeller", object());
}

Routine Plane::fly() {
    constexpr float farAway = 20, farSize = 0.3f;
    setReady(false);
    turnTo(this, 30, 2).after(2.5f);
    scaleTo(&object(), size * farSize, 2).after(4);
    co_await move(this, startPlace + outPlace, 6).ease(Ease::cubicIn);
    // It turns round high above the roofs, and soon sinks behind them on its way back.
    object().setDepth(0);
    turnTo(this, 0, 1);
    scaleTo(&object(), size * Vec2{-farSize, farSize}, 0.5f);
    co_await jump(this, startPlace + airportPlace, -2.5f, 1, farAway);
    object().setDepth(depth);
    scaleTo(&object(), size, 1.5f);
    turnTo(this, -10, 0.5f);
    turnTo(this, 0, 1).after(1.8f);
    co_await move(this, startPlace, 3);
    travel(nearestTo(startPlace));
    setReady(true);
}

}  // namespace airport
