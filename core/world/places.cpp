#include "core/world/places.h"

#include "core/world/creature.h"
#include "core/world/world.h"

// ---- Doors and windows

float Door::sizeOf(const Movable& thing) const { return thing.get<Creature>() ? size : 1; }

void Door::opened() {
    stopCalls();
    if (isOpen || World::instance->isQuiet()) return showContent();
    after(0.6f, &Door::showContent);  // once the door is shut
}

void Door::showContent() {
    hides = !isOpen;
    for (auto& thing : content()) thing->object().setShown(isOpen);
}

// ---- The stage

void SingingPlace::came(Movable& singer) {
    does = randomInt(0, 2) ? "singing1" : "singing2";
    stopCalls();
    if (singer.get<Person>()) every(0, 5, &SingingPlace::sing);
}

void SingingPlace::left(Movable&) {
    if (first()) return;
    stopCalls();
    World::instance->endTune(object());
}

/// As soon as somebody can hear it, and no other music.
void SingingPlace::sing() {
    if (World::loudness(position()) > 0 && !World::instance->isTuneHeard())
        World::instance->playTune(randomOf(stageSongList), &object());
}
