#include "core/drag/drag.h"

#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/finger_holds.h"
#include "engine/on_its_way.h"
#include "engine/touch.h"
#include "engine/visual.h"

void Drag::created() { homePlace = position(); }

bool Drag::isAnyHeld() {
    return std::ranges::any_of(fingers(), [](const Finger& finger) {
        auto held = draggedBy(finger);
        auto thing = held ? held->get<Drag>() : nullptr;
        return thing && thing->isDragged;
    });
}

void Drag::setCollider(bool on) {
    if (auto collider = get<Collider>()) collider->setOn(on);
}

void Drag::waitHere() {
    homePlace = position();
    setCollider(true);
}

void Drag::pressed() {
    if (isDropped) return;
    isDragged = true;
    hopping.stop();
    stay();
    takenAt = touchingFinger().screen;
    offsetToFinger = position() - touchingFinger().position();
    setCollider(false);
    raise(true);
    onHeld(this);
}

void Drag::raise(bool isHeld) {
    if (isRaised == isHeld) return;
    isRaised = isHeld;
    shiftOrder(this, isHeld ? heldInFront : -heldInFront);
}

int Drag::liftOf(const Object& thing) {
    int lift = 0;
    for (auto held = thing.getAbove<Drag>(); held;
         held = held->object().parent() ? held->object().parent()->getAbove<Drag>() : nullptr)
        if (held->isRaised) lift += heldInFront;
    return lift;
}

bool Drag::isLetGo() const { return isDragged && !isDropped && !isTouchLost() && !isOnlyTapped(); }

std::vector<Ref<Collider>> Drag::collidersUnder(Vec2 size) const {
    auto found = collidersAt(position());
    auto add = [&found](const std::vector<Ref<Collider>>& more) {
        for (auto& one : more)
            if (std::ranges::find(found, one) == found.end()) found.push_back(one);
    };
    add(collidersInBox(position(), {std::abs(size.x), std::abs(size.y)}));
    if (isLetGo()) add(collidersAt(touchingFinger().position()));
    return found;
}

void Drag::accept() {
    copyAt(objectTemplate("core/effects/success"), position());
    playRight();
    settle();
}

void Drag::settle() {
    letTakeNoMore();
    raise(false);
    onAccepted(this);
}

void Drag::dragged() {
    if (isDropped || !isDragged) return;
    setCollider(touchingFinger().hasStayed && isResting(touchingFinger()));  // who holds the device there leaves it to others
    constexpr float unit = screenHeight / 10, upperEdge = 96;
    float side = std::floor(screenWidth() / 100) * 5;
    Rect reach{{side, lowest * unit}, {screenWidth() - side, screenHeight - upperEdge}};
    reach = reach.with({takenAt, takenAt});  // what lies further out comes along at once, too
    Vec2 place = mainCamera()->toWorld(reach.nearest(touchingFinger().screen));
    setPosition(willAddOffset ? place + offsetToFinger : place);
}

void Drag::endHold() { isDragged = false; }

void Drag::released() {
    bool wasDragged = isDragged;
    endHold();
    if (!wasDragged || isDropped) return;
    if (isTouchLost())
        glideHome();  // nobody let it go on purpose, so without a word
    else if (isOnlyTapped())
        hop();
    else
        wiggle();
}

/// "Carry me", and a child that does so at once takes it out of the air.
void Drag::hop() {
    play(AudioClip("boing-small"), {.overlaps = true});
    setCollider(true);
    hopping = jump(this, homePlace, 0.6f, 1, 0.35f).then([this] { glideHome(); });
}

void Drag::wiggle() {
    auto target = dropObject ? dropObject->get<Box>() : nullptr;
    if (!willDisableCollider) target = nullptr;
    if (target) {
        target->setOn(false);
        target->after(0.4f, [target] { target->setOn(true); });  // whatever becomes of this thing meanwhile
    }
    Vec2 place = position();
    move(this, place + Vec2{0.4f, 0}, 0.1f);
    move(this, place - Vec2{0.4f, 0}, 0.2f).after(0.1f);
    move(this, place, 0.1f).after(0.3f).then([this] { glideHome(); });
    playWrong();
    onRefused(this);
}

void Drag::glideHome() { isMoving = true; }
void Drag::stay() { isMoving = false; }
void Drag::letTakeAgain() { isDropped = false; }
void Drag::letTakeNoMore() { isDropped = true; }

void Drag::frame() {
    if (isDropped) stay();
    if (!isMoving) return;
    float step = speed * frameSeconds();
    bool arrives = distance(position(), homePlace) <= step;  // asked before: far from 0 0 no place is met exactly
    setPosition(towards(position(), homePlace, step));
    if (!arrives) return;
    stay();
    arrivedHome();
}

void Drag::arrivedHome() {
    setCollider(true);
    raise(false);
}

// ---- Targets

/// So much larger than at rest. Whoever has turned round meanwhile stays so.
static Tween swell(Drop& target, Vec2 by) {
    Vec2 size = target.defaultScale + by;
    bool isTurned = target.object().localScale().x * target.defaultScale.x < 0;
    return target.scaleTo(&target, isTurned ? Vec2{-size.x, size.y} : size, 0.2f);
}

void Drop::created() {
    defaultScale = object().localScale();
    dropCollider = get<Box>();
    if (dropCollider) colliderSize = dropCollider->size;
}

void Drop::enabled() {
    if (dropCollider) dropCollider->size = colliderSize;
}

void Drop::started() { defaultScale = object().localScale(); }

/// A child that taps the place instead of carrying something there is heard, too.
static void answerTap(Drop& place) {
    if (!isPointerPressed() || !pointer().isForNobody || pointer().holdsGlass) return;
    playUnlessAnswered(AudioClip("boing-small"));
    if (place.willAnimate && !motion::isAnyRunning(&place)) place.punchScale(&place, place.object().localScale() * 0.07f, 0.4f);
}

void Drop::hovered() {
    if (!Drag::isAnyHeld()) return answerTap(*this);
    if (isHovered || !willAnimate || motion::isOnItsWay(this)) return;  // else it would arrive at once
    isHovered = true;
    if (dropCollider) dropCollider->size = colliderSize * 1.1f;
    if (isPulsing) return;
    motion::finishAll(this);
    swell(*this, scaleAdd);
}

void Drop::hoverEnded() {
    if (!std::exchange(isHovered, false)) return;
    if (dropCollider) dropCollider->size = colliderSize * 0.9f;  // until it is enabled again
    if (!isPulsing) swell(*this, {});                            // else its pulse comes to rest by itself
}

void Drop::dropComplete() {
    isPulsing = true;
    motion::finishAll(this);
    if (!willAnimate) return accepted(ownItem);
    swell(*this, scaleAdd).then([this, item = ownItem] { swell(*this, {}).after(0.2f).then([this, item] { accepted(item); }); });
}

void Drop::accepted(Ref<Drag> item) {
    isPulsing = false;
    if (item) item->letTakeAgain();
}
