#include "world/fishing.h"

#include "engine/animator.h"
#include "world/world.h"

void FishingRod::dragged() {
    auto hand = spot();
    auto person = hand ? hand->holder() : nullptr;
    if (!person) return Movable::dragged();
    if (!isTap()) person->takeFinger();
}

void FishingRod::tapped() {
    get<Animator>()->play("play");
    World::soundFrom("splash", position());
}

/// Who sits there from the start has it, too.
void FishingSeat::started() {
    Spot::started();
    after(0.1f, &FishingSeat::giveFreeRod);
}

void FishingSeat::giveFreeRod() {
    if (first() && !rod->spot()) giveRodTo(*first());
}

void FishingSeat::came(Movable& person) {
    if (!World::instance->isQuiet()) giveRodTo(person);
}

/// As soon as no brother or sister has it in hand.
void FishingSeat::giveRodTo(Movable& person) {
    if (rod->isCarried()) return void(after(0.5f, &FishingSeat::giveFreeRod));
    for (auto& own : person.spots())
        if (own->get<Hand>()) rod->putInto(*own);
}

void FishingSeat::left(Movable& person) {
    auto hand = rod->spot();
    if (hand && hand->holder() == &person) rod->letGo();
}
