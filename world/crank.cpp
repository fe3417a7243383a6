#include "world/crank.h"

#include "engine/collider.h"
#include "engine/touch.h"
#include "world/world.h"

float Crank::fingerAngle() const { return (touchingFinger().position() - position()).angle(); }

void Crank::pressed() {
    isHeld = true;
    stopRoutines();
    before = fingerAngle();
    speed = 0;
}

void Crank::dragged() {
    if (!isHeld) return;
    constexpr float hub = 0.2f;  // where the least way of a finger would be half a turn
    bool turns = !World::isRestingThumb() && distance(touchingFinger().position(), position()) > hub;
    float step = turns ? std::remainder(fingerAngle() - before, 360.f) : 0;
    speed = std::abs(step) > std::abs(speed) ? step : mix(speed, step, 0.25f);  // the last frames before a finger lifts are still
    turnBy(step);
    before = fingerAngle();  // it may sit on what it moves
}

void Crank::released() {
    if (!std::exchange(isHeld, false)) return;
    if (isTap()) return tapped();
    if (coasts && std::abs(speed) > 0.5f) run(coast());
}

void Crank::tapped() {
    World::soundFrom("ratchet", position());
    speed = -10;
    run(coasts ? coast() : coast(0.85f));
}

Routine Crank::coast(float keeps) {
    for (speed = std::clamp(speed, -14.f, 14.f); std::abs(speed) > 0.1f; speed *= keeps) {
        turnBy(speed);
        co_await nextFrame();
    }
}

void Crank::turnBy(float degrees) {
    float from = sum;
    sum += degrees;
    if (least != most) sum = std::clamp(sum, least, most);
    object().setLocalTurn(object().localTurn() + sum - from);
    stepped(sum - from);
}

bool Crank::ratchet(float step, float tooth) const {
    bool passes = std::floor((sum - step) / tooth) != std::floor(sum / tooth);
    if (passes) World::soundFrom("ratchet", position());
    return passes;
}

// ---- A door that is wound up

void DoorWheel::started() { showInside(); }

void DoorWheel::pressed() {
    Crank::pressed();
    wasUp = door->localPosition().y > maxY - 0.01f;
}

void DoorWheel::tapped() {
    speed = wasUp ? 7.f : -7.f;
    run(coast());
}

void DoorWheel::stepped(float degrees) {
    float way = -degrees * (maxY - minY) / 330;
    if (way == 0) return;
    Vec2 from = door->localPosition(), to{from.x, std::clamp(from.y + way, minY, maxY)};
    door->setLocalPosition(to);
    ratchet(degrees, 30);
    if (to.y == from.y) return;
    showInside();
    if (to.y == minY) shut();
    if (from.y == minY) opened();
}

void DoorWheel::showInside() {
    bool isOpen = door->localPosition().y > (minY + maxY) / 2;
    for (auto& spot : opens)
        if (spot->isOpen != isOpen) spot->open(isOpen);
}

// ---- The windmill

void WindmillSails::frame() {
    float pace = isGusting ? 8 : breeze;
    if (!isHeld && pace != 0) turnBy(-pace);
}

void WindmillSails::released() {
    bool wasTurned = breeze != 0 && !isTouchLost() && !isTap();
    Crank::released();
    if (wasTurned) tapped();
}

void WindmillSails::stepped(float degrees) {
    if (isHeld) ratchet(degrees, 30);
}

void WindmillSails::setFast(bool isFast) {
    stopCalls();
    isGusting = isFast;
    if (!isFast) return World::endLoop("wind", object());
    World::loop("wind", object());
    onGust();
    after(2, [this] {
        onCalm();
        setFast(false);
    });
}

// ---- Ladders

float EndOverEnd::fingerAngle() const { return (touchingFinger().position() - (isLeftPivot ? left : right)->position()).angle(); }

void EndOverEnd::pressed() {
    isDragging = true;
    Vec2 finger = touchingFinger().position();
    if (area->get<Collider>()->bounds().holds(position()))
        isLeftPivot = distance(finger, left->position()) > distance(finger, right->position());
    before = fingerAngle();
}

void EndOverEnd::released() {
    if (!std::exchange(isDragging, false) || !isTap()) return;
    punchTurn(&object(), 5, 0.5f);
    World::soundFrom("step-wood", position());
}

void EndOverEnd::dragged() {
    if (!isDragging) return;
    float now = fingerAngle(), step = World::isRestingThumb() ? 0 : std::remainder(now - before, 360.f);
    before = now;
    Vec2 pivot = (isLeftPivot ? left : right)->position();
    object().setLocalTurn(object().localTurn() + step);
    setPosition(pivot + turned(position() - pivot, step));
    object().setDepth(World::depthAt(std::min(left->position().y, right->position().y)));
}

// ---- Scales

void Tilt::frame() {
    if (float now = difference(); now != weighed) weigh(now);
}

float Tilt::difference() const {
    auto load = [&](const Ref<Spot>& end) {
        float sum = 0;
        for (auto& thing : end->content()) sum += byWeight ? thing->wholeWeight() : static_cast<float>(thing->height());
        return sum;
    };
    return load(left) - load(right);
}

void Tilt::weigh(float more) {
    if (std::exchange(weighed, more) && sound) World::soundFrom(sound, position());
    bool isAlone = !left->first() || !right->first();
    size_t step = isAlone ? angles.size() : std::clamp<size_t>(static_cast<size_t>(std::abs(more)), 1, angles.size());
    float angle = more == 0 ? 0 : angles[step - 1];
    motion::stopAll(beam);
    turnTo(beam, more > 0 ? angle : -angle, 0.8f).ease(Ease::backOut);
}

// ---- What swings back

CornSwing::CornSwing() {
    least = -60;
    most = 60;
}

PunchingDoll::PunchingDoll() {
    pull = 0.012f;
    sound = "boing-low";
}

void CornSwing::released() {
    Crank::released();
    run(swing());
}

void CornSwing::tapped() {
    Vec2 from = touchingFinger().position() - position();
    speed = from.x * from.y > 0 ? 5.f : -5.f;  // away from the finger
    World::soundFrom(sound, position());
}

Routine CornSwing::swing() {
    speed = std::clamp(speed, -8.f, 8.f);
    while (std::abs(speed) > 0.05f || std::abs(turned()) > 0.5f) {
        float before = turned();
        speed = (speed - before * pull) * 0.99f;
        turnBy(speed);
        if (turned() == least || turned() == most) speed *= -0.4f;
        if (before * turned() < 0 && std::abs(speed) > 1) World::soundFrom(sound, position());
        co_await nextFrame();
    }
    turnBy(-turned());
}
