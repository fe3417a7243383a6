#include "town/fire_station/dustbin.h"

#include "world/creature.h"
#include "world/props.h"
#include "world/world.h"

namespace fire_station {

namespace {
constexpr Vec2 opening{0, 1.8f};  // below its lid
}

Dustbin::Dustbin() {
    takes = "Spare";
    refuses = "Creature";
    seconds = 0.8f;
}

std::string Dustbin::mistakeInScene() const {
    return items.size() <= raccoonIndex ? "a dustbin needs eight things to throw out, the last one a raccoon"
                                        : Gulp::mistakeInScene();
}

bool Dustbin::wants(const Movable& thing) const { return gameSeconds() >= busyUntil && Gulp::wants(thing); }

void Dustbin::refused(Movable& thing) {
    Gulp::refused(thing);
    if (thing.get<Creature>()) thing.throwOut(World::speedOf({World::openSide(position()) * 12, 18}));
}

void Dustbin::swallowed(Movable& thing) {
    busyUntil = gameSeconds() + 2.5;
    thing.setPosition(position() + opening);
    openLid(0.9f);
    World::soundFrom("gulp", position());
}

void Dustbin::released() {
    if (!isTap()) return;
    if (gameSeconds() < busyUntil) return showBusy(*this);
    busyUntil = gameSeconds() + 1.2;
    openLid(0.6f);
    World::soundFrom("burp", position());
    punchScale(&object(), {0, 0.25f}, 0.5f);
    auto thing = copyAt(draw(), position() + opening)->get<Movable>();
    (thing->get<Creature>() ? raccoons : rubbish).add(thing);
    Vec2 full = thing->object().localScale();
    thing->throwOut(World::speedOf({World::openSide(position()) * randomFloat(6, 15), 18}));
    thing->object().setLocalScale(0);
    scaleTo(thing, full, 0.5f);
}

/// The raccoon once, all others again and again.
Ref<Object> Dustbin::draw() {
    int index = randomInt(0, static_cast<int>(items.size()) - wasRaccoonHere);
    if (wasRaccoonHere && index >= raccoonIndex) index++;
    wasRaccoonHere = wasRaccoonHere || index == raccoonIndex;
    return items[index];
}

void Dustbin::openLid(float time) {
    motion::stopAll(lid);
    turnTo(lid, 40, 0.12f);
    after(time, [this] { turnTo(lid, 0, 0.2f).ease(Ease::bounceOut); });
}

}  // namespace fire_station
