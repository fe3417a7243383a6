#include "town/beach/beach.h"

#include "engine/touch.h"
#include "world/world.h"

namespace beach {

// ---- The sand castle

PieceHeap::PieceHeap() {
    room = 9;
    hides = true;
}

void PieceHeap::started() {
    Spot::started();
    currentTime = createTime;
}

void PieceHeap::frame() {
    auto next = first();
    if (!next || next->object().isShown()) return;
    currentTime += frameLength;
    if (currentTime < createTime) return;
    currentTime = 0;
    next->object().show();
    next->object().setLocalPosition({0, -1.4f});
    moveLocal(next, {}, 1);
    World::soundFrom("slide-out", position());
}

void SandCastle::started() {
    for (auto& place : places) place->onCame.add(this, [this] { changed(); });
}

void SandCastle::changed() {
    bool isWhole = std::ranges::all_of(places, [](auto& place) { return bool(place->first()); });
    if (!isWhole || World::instance->isQuiet()) return;
    World::effectAt(objectTemplate("core/effects/confetti"), position() + Vec2{0, 4});
    World::soundFrom("complete", position());
    punchScale(&object(), {0.04f, 0.06f}, 0.6f);
}

// ---- The cannon

void Cannon::tapped() {
    if (!isBallFlying) shoot();
}

void Cannon::shoot() {
    isBallFlying = true;
    shake(&object(), {0.08f, 0.08f}, 0.2f);
    World::soundFrom("firework-launch", position());
    auto ball = copyAt(cannonBall, firePoint->position());
    moveToLayer(ball, Layer("layerondrag"));
    World::effectAt(objectTemplate("core/effects/puff"), firePoint->position());
    Vec2 from = ball->position(), pace = ::turned({randomFloat(3.5f, 5), 0}, object().turn());
    constexpr float gravity = 6, seconds = 1.5f;
    // Not a routine: those end when the finger comes back to the barrel.
    number(0, seconds, seconds,
           [=](float time) {
               ball->setPosition(from + pace * time - Vec2{0, gravity * time * time / 2});
           })
        .ease(Ease::linear)
        .then([this, ball] {
            World::effectAt(objectTemplate("core/effects/success"), ball->position());
            World::soundFrom("firework-bang", ball->position());
            ball->destroy();
            after(0.5f, [this] { isBallFlying = false; });
        });
}

// ---- The treasure

void TreasureKey::released() {
    Movable::released();
    auto box = findFirst<TreasureBox>();
    if (isFalling() && box && box->wants(*this) && boundsOf(*box->callOut).holds(middle())) flyTo(*box);
}

void TreasureBox::started() {
    Gulp::started();
    setOpen(false);
    chooseLock();
}

void TreasureBox::chooseLock() {
    lockShapeId = randomInt(0, static_cast<int>(lockShapes.size()));
    shape->picture = lockShapes[lockShapeId];
    hintShape->picture = hintKeys[lockShapeId];
}

void TreasureBox::setOpen(bool isOpen) {
    boxStates[0]->setShown(!isOpen);
    boxStates[1]->setShown(isOpen);
}

void TreasureBox::released() {
    if (isTouchLost() || isPointerOverInterface() || isBusy()) return;
    callOut->show();
    punchScale(callOut, {0.25f, 0.25f}, 0.4f);
    World::soundFrom("boing-small", position());
}

bool TreasureBox::wants(const Movable& thing) const {
    auto key = dynamic_cast<const TreasureKey*>(&thing);
    return key && key->keyId == lockShapeId && Gulp::wants(thing);
}

void TreasureBox::refused(Movable& thing) {
    pushOut(thing);
    if (isBusy()) return;
    World::soundFrom("burp", position());
    tongue->show();
    punchScale(tongue, {0.1f, 0.4f}, 0.6f);
    after(0.9f, [this] { tongue->hide(); });
}

Routine TreasureBox::open() {
    callOut->hide();
    tongue->hide();
    co_await ::seconds(0.4f);
    setOpen(true);
    World::soundFrom("door", position());
    co_await ::seconds(0.8f);
    throwOut();
    co_await ::seconds(2);
    setOpen(false);
    chooseLock();
}

void TreasureBox::throwOut() {
    Vec2 opening = position() + Vec2{0, 1.4f};
    pushOut(*found.make(randomOf(treasures), opening));
    World::effectAt(objectTemplate("core/effects/success"), opening);
    World::soundFrom("gift", position());
}

// ---- The waterfall

void WaterFall::started() {
    top = object().child(0)->localPosition().y;
    bottom = object().children().back()->localPosition().y;
}

void WaterFall::frame() {
    float step = speedY * dirY * frameLength,
          whole = top - bottom + (top - bottom) / static_cast<float>(object().children().size() - 1);
    for (auto strip : object().children()) {
        float y = strip->localPosition().y + step;
        strip->setLocalPosition({0, y < bottom ? y + whole : y});
    }
}

}  // namespace beach
