#include "world/glance.h"

#include "world/movable.h"

void Glance::frame() {
    constexpr float reach = 0.1f;
    auto thing = Movable::inFinger();
    Vec2 to = thing ? (thing->middle() - position()).direction() * reach : Vec2{};
    if (distance(off, to) < 0.002f) return;
    off = mix(off, to, 0.2f);
    object().setLocalPosition(home + off);
}
