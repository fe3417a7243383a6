#include "world/flying_craft.h"

#include "engine/animator.h"
#include "world/world.h"

void FlyingCraft::started() {
    Movable::started();
    pad = position();
}

void FlyingCraft::pressed() {
    Movable::pressed();
    moved();
}

void FlyingCraft::released() {
    Movable::released();
    moved();
}

void FlyingCraft::moved() {
    if (std::exchange(isRunning, hasFinger() || isCarried() || isFalling()) == isRunning) return;
    if (auto animator = get<Animator>()) animator->play(isRunning ? "play" : "idle");
    isRunning ? World::loop(motor, object()) : World::endLoop(motor, object());
}

Routine FlyingCraft::missing(Vec2) {
    co_await run(fly(pad, pace));
    lieAt(pad);
}
