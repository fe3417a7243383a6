#include "world/spray_can.h"

#include "engine/collider.h"
#include "world/movable.h"
#include "world/world.h"

/// Not with something on its head.
void SprayCan::pressed() {
    if (get<Movable>()->height() > 1) return;
    sprays = true;
    spray->colour = rainbow.empty() ? canColour : randomOf(rainbow);
    spray->play();
    World::loop("spray-hiss", object());
}

void SprayCan::stop() {
    if (!std::exchange(sprays, false)) return;
    spray->stop();
    World::endLoop("spray-hiss", object());
}

void SprayedSurface::frame() {
    Ref<SprayCan> now;
    for (auto& one : findAll<SprayCan>())
        if (one->isSpraying() && isReached(one->nozzle->position())) now = one;
    bool isNew = bool(now) != bool(can);
    can = now;
    if (isNew) (can ? onBegan : onEnded)();
    can ? PaintSurface::frame() : PaintSurface::disabled();
}

bool SprayedSurface::isReached(Vec2 place) const {
    auto isPartOf = [&](const Object& whole) {
        auto above = object().parent();
        while (above && above != &whole) above = above->parent();
        return bool(above);
    };
    for (auto& one : collidersAt(place))
        if (!one->get<Movable>() && !isPartOf(one->object())) return &one->object() == &object();
    return false;
}
