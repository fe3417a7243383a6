/*
 * Plays a rod's animation and sound on a tap, and lends a seat's pole to the person who sits down.
 */
#include "core/world/fishing.h"

#include "core/world/world.h"
#include "engine/animator.h"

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
    // By now another may hold the pole, who keeps it.
    if (hand && hand->holder() == &person) fishingPole->letGo();
}
