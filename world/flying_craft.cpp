#include "world/flying_craft.h"

#include "engine/animator.h"
#include "world/world.h"

void FlyingCraft::started() {
    Movable::started();
    pad = position();
}

void FlyingCraft::moved() {
    if (std::exchange(isAway, isCarried() || isFalling()) == isAway) return;
    if (auto animator = get<Animator>()) animator->play(isAway ? "play" : "idle");
    isAway ? World::loop(motor, object()) : World::endLoop(motor, object());
}

Routine FlyingCraft::missing(Vec2) {
    co_await run(fly(pad, pace));
    lieAt(pad);
}
