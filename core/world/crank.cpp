/*
 * Turns a crank by finger and lets it run on, and tips a beam by what lies on its ends. Dragging,
 * tapping and coasting all go through `turnBy`, which keeps the sum within its stops and tells the
 * listeners. The beam is weighed again whenever something comes to an end or leaves it.
 */
#include "core/world/crank.h"

#include "core/world/world.h"
#include "engine/touch.h"

float Crank::fingerAngle() const { return (touchingFinger().position() - position()).angle(); }

void Crank::pressed() {
    isHeld = !isPointerOverInterface() && !Movable::pressRider(object());
    if (!isHeld) return;
    // A hand on the crank ends any coasting, which would turn it against the finger.
    stopRoutines();
    before = fingerAngle();
    speed = 0;
}

void Crank::dragged() {
    if (!isHeld) return;
    // Takes the short way round: from 179 to -179 is a step of 2, not -358.
    float now = fingerAngle(), step = std::remainder(now - before, 360.f);
    before = now;
    // A faster step counts at once, a slower one by a quarter: speed 8 and a still frame give 6.
    speed = std::abs(step) > std::abs(speed) ? step : mix(speed, step, 0.25f);  // the last frames before a finger lifts are still
    turnBy(step);
}

void Crank::released() {
    if (!std::exchange(isHeld, false)) return;
    if (World::isTap()) return tapped();
    if (coasts && std::abs(speed) > 0.5f) run(coast());
}

void Crank::tapped() {
    World::soundFrom("ratchet", position());
    speed = -10;
    run(coasts ? coast() : coast(0.85f));
}

Routine Crank::coast(float keeps) {
    // At 0.85 a tap's -10 falls below 0.1 after 29 frames.
    for (speed = std::clamp(speed, -14.f, 14.f); std::abs(speed) > 0.1f; speed *= keeps) {
        turnBy(speed);
        co_await nextFrame();
    }
}

void Crank::turnBy(float degrees) {
    float from = sum;
    sum += degrees;
    // Equal limits mean no stops; then each half turn is told, as from 170 to 190.
    bool isFree = least == most, hasTold = false;
    if (isFree)
        hasTold = std::floor(from / 180) != std::floor(sum / 180);
    else {
        sum = std::clamp(sum, least, most);
        // Told on arriving at a stop, not while pushed against it. From 80 with `most` 90, a step
        // of 20 turns 10 and tells.
        hasTold = from != sum && (sum == least || sum == most);
    }
    object().setLocalTurn(object().localTurn() + sum - from);
    stepped(sum - from);
    if (hasTold) onTurn();
}

void Tilt::started() {
    for (auto& spot : {left, right}) {
        spot->onCame.add(this, [this] { weigh(); });
        spot->onLeft.add(this, [this] { weigh(); });
    }
    weigh();
}

float Tilt::difference() const {
    auto load = [&](const Ref<Spot>& end) {
        float sum = 0;
        for (auto& thing : end->content()) sum += byWeight ? thing->wholeWeight() : static_cast<float>(thing->height());
        return sum;
    };
    return load(left) - load(right);
}

void Tilt::weigh() {
    float more = difference();
    // A started unit counts as whole, up to the last angle: of three angles, a difference of 0.4
    // takes the first and 5 the third.
    size_t step = std::min<size_t>(angles.size(), static_cast<size_t>(std::ceil(std::abs(more))));
    // Against an empty end any weight tips the beam all the way.
    if (step > 0 && (!left->first() || !right->first())) step = angles.size();
    float angle = step == 0 ? 0 : angles[step - 1];
    // Otherwise an earlier turn would still pull at the beam.
    motion::stopAll(beam);
    turnTo(beam, more > 0 ? angle : -angle, 0.8f).ease(Ease::backOut);
}
