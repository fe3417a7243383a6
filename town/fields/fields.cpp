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

// ---- Fishing

void FishingRod::tapped() {
    get<Animator>()->play("play");
    World::soundFrom(sound, position());
}

void FishingSeat::came(Movable& person) {
    if (World::instance->isQuiet()) return;  // the rod finds its place by itself
    for (auto& own : person.spots())
        if (own->get<Hand>()) fishingPole->putInto(*own);
}

void FishingSeat::left(Movable& person) {
    auto hand = fishingPole->spot();
    if (hand && hand->holder() == &person) fishingPole->letGo();
}

// ---- The scarecrow

Scarecrow::Scarecrow() {
    takes = "ScarecrowClothes";
    room = 3;
}

void Scarecrow::started() {
    crowDefaultPos = crow->position();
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
    jump(&crow->object(), isWanted ? crowOnScarecrow->position() : crowDefaultPos, 1, 1, 1).then([this] {
        crow->play(isCrowHere ? "happy" : "idle");
    });
}

void Scarecrow::undress() {
    for (auto& piece : content()) piece->letGo();
}

// ---- The windmill

void WindmillSails::frame() {
    if (!isHeld) turnBy(isHighSpeedRotation ? -8.f : -0.7f);
}

void WindmillSails::setFast(bool isFast) {
    stopCalls();
    isHighSpeedRotation = isFast;
    if (!isFast) return World::endLoop(windMillSound, object());
    World::loop(windMillSound, object());
    after(2, [this] {
        scarecrow->undress();
        setFast(false);
    });
}

// ---- Birds' food

void FoodPacketForBirds::answer() {
    std::erase_if(heaps, [](auto& heap) { return !heap; });
    if (pouring.isRunning() || !heaps.empty()) return punchScale(&object(), {0.08f, -0.08f}, 0.4f), void();
    pouring = run(pour());
}

Routine FoodPacketForBirds::pour() {
    Vec2 home = position();
    for (auto& place : foodDropPos) {
        co_await move(this, place->position() + Vec2{1.2f, 1.7f}, 0.5f);
        co_await turnTo(&object(), 125, 0.4f);  // its opening is above the place then
        World::soundFrom("rattle", position());
        grains->play();
        co_await seconds(0.3f);
        auto heap = copyAt(foodGrain, place->position());
        heaps.push_back(heap);
        heap->setLocalScale({0.4f, 0.1f});
        co_await scaleTo(heap, 1, 0.7f);
        co_await turnTo(&object(), 0, 0.4f);
    }
    co_await move(this, home, 0.5f);
}

// ---- Small neighbours

void Fly::started() {
    startPos = position();
    moveFly();
}

void Fly::moveFly() {
    get<Collider>()->setOn(false);
    setPosition(startPos);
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
    moleAnimator->play("eating");
    World::soundFrom("munch", position());
}

}  // namespace fields
