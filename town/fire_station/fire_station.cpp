#include "town/fire_station/fire_station.h"

#include "engine/touch.h"

namespace fire_station {

// ---- The ladder

float Ladder::fingerAngle() const { return (touchingFinger().position() - (isLeftPivot ? left : right)->position()).angle(); }

void Ladder::pressed() {
    isDragging = !isPointerOverInterface();
    Vec2 finger = touchingFinger().position();
    if (boundsAreaCollider->get<Collider>()->bounds().holds(position()))
        isLeftPivot = distance(finger, left->position()) > distance(finger, right->position());
    before = fingerAngle();
}

void Ladder::released() {
    if (!std::exchange(isDragging, false) || !World::isTap()) return;
    punchTurn(&object(), 5, 0.5f);
    World::soundFrom("step-wood", position());
}

void Ladder::dragged() {
    if (!isDragging) return;
    float now = fingerAngle(), step = std::remainder(now - before, 360.f);
    before = now;
    Vec2 pivot = (isLeftPivot ? left : right)->position();
    object().setLocalTurn(object().localTurn() + step);
    setPosition(pivot + turned(position() - pivot, step));
    object().setDepth(World::depthAt(std::min(left->position().y, right->position().y)));
}

// ---- The mailbox

bool MailBox::wants(const Movable& thing) const { return gameSeconds() >= swallowsUntil && Gulp::wants(thing); }

void MailBox::swallowed(Movable&) {
    swallowsUntil = gameSeconds() + 1.5;
    get<Animator>()->play("mailbox");
    World::soundFrom(throwIn, position());
}

void MailBox::released() {
    if (!World::isTap() || gameSeconds() < throwsUntil) return;
    throwsUntil = gameSeconds() + 2;
    get<Animator>()->play("mailboxout");
    auto next = randomOf(letterList);
    letterImage->picture = next->get<Sprite>()->picture;
    after(0.5f, [this, next] {
        World::soundFrom(throwOut, position());
        auto letter = copyAt(next, position() + Vec2{-0.2f, 1.2f})->get<Movable>();
        letters.add(letter);
        letter->letGo(World::speedOf({-40 * randomFloat(0.1f, 0.5f), 14}));
    });
}

// ---- The shower

Shower::Shower() {
    way = Way::toggle;
    does = "rain";
}

void Shower::answer() {
    TapProp::answer();
    isActive ? World::loop(water, object()) : World::endLoop(water, object());
}

}  // namespace fire_station
