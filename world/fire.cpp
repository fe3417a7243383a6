#include "world/fire.h"

#include "engine/animator.h"
#include "world/creature.h"
#include "world/world.h"

Fire::Fire() {
    takes = "Creature";
    push = {12, 15};
}

void Fire::started() {
    Spot::started();
    World::loop("fire", object());
}

void Fire::extinguish() {
    if (isBurning()) run(goOut());
}

void Fire::giggle() {
    if (isBurning()) get<Animator>()->play("giggle");
}

Routine Fire::goOut() {
    auto animator = get<Animator>();
    isOut = true;
    animator->play("cough");
    co_await seconds(0.8f);
    animator->play("Extinguish");
    World::soundFrom("sizzle", position());
    World::endLoop("fire", object());
    open(false);
    if (hidesFor == 0) co_return;
    co_await seconds(hidesFor);
    animator->play("fire");
    World::soundFrom("whoosh", position());
    World::loop("fire", object());
    open(true);
    isOut = false;
}

void Coating::renew() {
    constexpr float lasts = 5;
    stopCalls();
    after(lasts, [this] { scaleTo(&object(), 0, 0.5f).then([this] { destroy(); }); });
}

/// From the moment in which the finger holds it, as it sprays then. No coat goes before it is let go.
void FireExtinguisher::dragged() {
    if (!get<Movable>()->hasFinger()) return;
    reach();
    for (auto& coat : findAll<Coating>())
        if (coat->name() == coating->name) coat->renew();
}

void FireExtinguisher::touches(Object& thing) {
    if (auto fire = thing.get<Fire>()) return fire->extinguish();
    if (thing.get<Person>() && !thing.child(coating->name)) copyAt(coating, thing.position(), &thing);
}
