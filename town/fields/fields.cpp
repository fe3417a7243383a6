#include "town/fields/fields.h"

#include "core/world/world.h"
#include "engine/touch.h"

namespace fields {

// ---- The river

River::River() {
    room = 99;
    isWide = true;
}

void River::came(Movable& thing) {
    if (effect && !World::instance->isQuiet()) World::effectAt(effect, thing.position());
    World::soundFrom("splash", position());
    run(carry(&thing));
}

/// It stays a thing of the river, so the child can fish it out on the way.
Routine River::carry(Ref<Movable> thing) {
    float time = 0;
    while (thing && thing->spot() == this && thing->object().localPosition().x < end) {
        time += frameLength;
        Vec2 at = thing->object().localPosition();
        float middle = 0.06f * std::sin(time * 3);
        thing->object().setLocalPosition({at.x + movementSpeed * frameLength, mix(at.y, middle, 0.08f)});
        co_await nextFrame();
    }
    if (thing && thing->spot() == this) thing->letGo({1.8f, 3});
}

// ---- The scarecrow

Scarecrow::Scarecrow() {
    takes = "ScarecrowClothes";
    room = 3;
}

void Scarecrow::started() {
    crowDefaultPlace = crow->position();
    Spot::started();
}

void Scarecrow::came(Movable& piece) {
    piece.object().setLocalPosition(dynamic_cast<ScarecrowClothes&>(piece).worn);
    callCrow();
}

void Scarecrow::callCrow() {
    bool isWanted = content().size() >= 2;
    if (isWanted == isCrowHere) return;
    isCrowHere = isWanted;
    motion::stopAll(&crow->object());
    crow->play("fly");
    World::soundFrom("flutter", crow->position());
    jump(&crow->object(), isWanted ? crowOnScarecrow->position() : crowDefaultPlace, 1, 1, 1).then([this] {
        crow->play(isCrowHere ? "happy" : "idle");
    });
}

void Scarecrow::undress() {
    for (auto& piece : content()) piece->letGo();
}

// ---- Small neighbours

void Fly::started() {
    startPlace = position();
    moveFly();
}

void Fly::moveFly() {
    get<Collider>()->setOn(false);
    setPosition(startPlace);
    move(this, pos->position(), 0.8f).after(randomFloat(5, 10)).then([this] {
        get<Collider>()->setOn(true);
        World::soundFrom("bee", position());
    });
}

void Fly::answer() {
    World::soundFrom("squeak", position());
    auto dizzy = copyAt(deadFly, position());
    move(dizzy, position() + Vec2{0.6f, -1.4f}, 1).ease(Ease::bounceOut);
    fade(dizzy->get<Sprite>(), 0, 2).then([dizzy] { dizzy->destroy(); });
    moveFly();
}

void Mole::swallowed(Movable&) {
    mole->play("eating");
    World::soundFrom("munch", position());
}

}  // namespace fields
