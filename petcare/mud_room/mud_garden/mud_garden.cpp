#include "petcare/mud_room/mud_garden/mud_garden.h"

#include "petcare/mud_room/mud_pet.h"
#include "world/world.h"

namespace mud_garden {

using mud_room::MudPet;

// ---- Bubbles

void MudBubble::started() {
    home = object().localPosition();
    run(rise());
}

Routine MudBubble::rise() {
    auto touch = get<Collider>();
    while (true) {
        touch->setOn(false);
        object().setLocalScale(0);
        co_await seconds(randomFloat(0.6f, 3));
        object().setLocalPosition(home + Vec2{randomFloat(-0.3f, 0.3f), randomFloat(-0.1f, 0.1f)});
        World::soundFrom(rising, position());
        float size = randomFloat(0.75f, 1.15f);
        co_await scaleTo(this, size * 0.6f, 0.5f).ease(Ease::backOut);
        touch->setOn(true);
        co_await scaleTo(this, size, randomFloat(1, 2)).ease(Ease::sineInOut);
        co_await seconds(randomFloat(0.4f, 1.6f));
        burst();
    }
}

void MudBubble::burst() {
    World::effectAt(bursting, position() + Vec2{0, 0.3f});
    World::soundFrom(popping, position());
}

void MudBubble::answer() {
    stopRoutines();
    motion::stopAll(&object());
    burst();
    run(rise());
}

// ---- Flowers

void FlowerBed::beginWater() {
    if (std::exchange(isWet, true)) return;
    get<Animator>()->play(hasOpened ? "drink" : "stir");
    World::soundFrom("gulp", position());
    if (waterings == 0) after(1.5f, &FlowerBed::open);
    if (waterings >= 2) after(0.5f, &FlowerBed::grow);
}

void FlowerBed::endWater() {
    if (std::exchange(isWet, false)) waterings++;
}

void FlowerBed::open() {
    hasOpened = true;
    get<Animator>()->play("open");
    World::soundFrom("boing", position());
    World::effectAt(objectTemplate("core/effects/hearts"), position() + Vec2{0, 2.4f});
}

void FlowerBed::grow() {
    bool isFull = std::ranges::all_of(places, [](auto& one) { return bool(one->first()); });
    if (isFull) return;
    World::soundFrom("inflate", position());
    for (auto& one : places) one->grow();
}

void FlowerBed::answer() {
    World::soundFrom(hasOpened ? "tickle" : "little-yawn", position());
    get<Animator>()->playAnew(hasOpened ? "drink" : "stir");
}

void WateringCan::touches(Object& thing) {
    if (auto bed = thing.get<FlowerBed>()) bed->beginWater();
    if (auto pet = thing.get<MudPet>()) {
        pet->wipe(nozzle->position(), length);
        pet->beginReaction("wash");
    }
}

void WateringCan::leaves(Object& thing) {
    if (auto bed = thing.get<FlowerBed>()) bed->endWater();
    if (auto pet = thing.get<MudPet>()) pet->endReaction("wash");
}

// ---- Who lives here

void Rover::started() { speed = pace; }

void Rover::frame() {
    if (speed == 0) return;
    constexpr float agility = 4;
    Vec2 to = way[goal] - object().localPosition();
    if (to.length() < std::max(0.1f, speed * 0.2f)) goal = (goal + 1) % way.size();
    motion = mix(motion, to.direction() * speed, agility * frameSeconds());
    object().setLocalPosition(object().localPosition() + motion * frameSeconds());
    if (std::abs(motion.x) < speed * 0.2f) return;
    Vec2 size = object().localScale();
    object().setLocalScale({std::copysign(size.x, motion.x), size.y});
}

void Rover::answer() {
    World::soundFrom(sound, position());
    if (speed == hurry) return;  // it minds the last tap still
    auto animator = object().getBelow<Animator>();
    animator->play(does);
    speed = hurry;
    if (speed == 0) after(animator->length(), [animator] { animator->play("idle"); });  // it would creep on the spot
    after(3, [this, animator] {
        speed = pace;
        animator->reset();
    });
}

void Visitor::started() {
    seat = object().localPosition();
    run(come(3));
}

Routine Visitor::come(float pause) {
    get<Collider>()->setOn(false);
    object().setLocalPosition(seat + from);
    co_await seconds(pause);
    fly(-from.x);
    co_await moveLocal(this, seat, 2).ease(Ease::quadOut);
    get<Animator>()->play("idle");
    get<Collider>()->setOn(true);
}

Routine Visitor::leave() {
    get<Collider>()->setOn(false);
    World::soundFrom("bird", position());
    get<Animator>()->play("happy");
    co_await seconds(0.5f);
    fly(to.x);
    co_await moveLocal(this, seat + to, 3).ease(Ease::linear);
    run(come(7));
}

void Visitor::fly(float side) {
    float size = object().localScale().y;
    object().setLocalScale({std::copysign(size, side), size});
    get<Animator>()->play("fly");
    World::soundFrom("flutter", position());
}

}  // namespace mud_garden
