#include "world/reaches.h"

#include "engine/collider.h"

void Reaches::dragged() {
    auto thing = get<Movable>();
    if (!thing || thing->isCarried()) reach();
}

void Reaches::reach() {
    auto thing = get<Movable>();
    Vec2 tip = nozzle ? nozzle->position() : thing ? thing->middle() : position();
    auto met = collidersInCircle(tip, length);
    if (nozzle && thing && thing->isCarried())  // small hands hold it right over what they mean
        for (auto& one : collidersAt(thing->middle())) met.push_back(one);
    std::vector<Ref<Object>> near;
    for (auto& one : met)
        if (&one->object() != &object() && std::ranges::find(near, &one->object()) == near.end()) near.push_back(&one->object());
    for (auto& one : std::exchange(reached, near))
        if (one && std::ranges::find(near, one) == near.end()) leaves(*one);
    for (auto& one : near)
        if (one) touches(*one);
}

void Reaches::rest() {
    for (auto& one : std::exchange(reached, {}))
        if (one) leaves(*one);
}
