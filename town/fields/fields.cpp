#include "town/fields/fields.h"

#include "engine/touch.h"
#include "world/world.h"

namespace fields {

// ---- The scarecrow

Scarecrow::Scarecrow() {
    takes = "ScarecrowClothes";
    room = 3;
}

void Scarecrow::started() {
    crowHome = crow->position();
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
    jump(&crow->object(), isWanted ? arm->position() : crowHome, 1, 1, 1).then([this] {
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
    move(this, goal->position(), 0.8f).after(randomFloat(5, 10)).then([this] {
        get<Collider>()->setOn(true);
        World::soundFrom("bee", position());
    });
}

void Fly::answer() {
    World::soundFrom("squeak", position());
    auto dizzy = copyAt(dizzyFly, position());
    move(dizzy, position() + Vec2{0.6f, -1.4f}, 1).ease(Ease::bounceOut);
    fade(dizzy->get<Sprite>(), 0, 2).then([dizzy] { dizzy->destroy(); });
    moveFly();
}

void FruitTree::released() {
    from.x = randomFloat(-1, 1);
    Giver::released();
}

void Mole::swallowed(Movable&) {
    mole->play("eating");
    World::soundFrom("munch", position());
}

}  // namespace fields
