/*
 * Tells an object what it touches around its tip: touches() for all within reach on each call,
 * leaves() for what has dropped out since the last.
 */
#include "core/world/reaches.h"

#include "engine/collider.h"

void Reaches::dragged() {
    auto thing = get<Movable>();
    if (!thing || thing->isCarried()) reach();
}

void Reaches::reach() {
    auto thing = get<Movable>();
    Vec2 tip = nozzle ? nozzle->position() : thing ? thing->middle() : position();
    std::vector<Ref<Object>> near;
    auto add = [&](const std::vector<Ref<Collider>>& colliders) {
        for (auto& one : colliders)
            if (&one->object() != &object() && std::ranges::find(near, &one->object()) == near.end())
                near.push_back(&one->object());
    };
    add(collidersInCircle(tip, length));
    // The box hangs from the tip: with below 4 its middle lies 2 lower and it ends 4 under the
    // tip.
    if (below > 0) add(collidersInBox(tip - Vec2{0, below / 2}, {length, below}));
    for (auto& one : std::exchange(reached, near))
        if (one && std::ranges::find(near, one) == near.end()) leaves(*one);
    for (auto& one : near)
        if (one) touches(*one);
}

void Reaches::rest() {
    for (auto& one : std::exchange(reached, {}))
        if (one) leaves(*one);
}
