#include "world/spray_can.h"

#include "engine/collider.h"
#include "engine/finger_holds.h"
#include "world/spot.h"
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
    bool wasSprayed = std::exchange(isSprayed, std::ranges::any_of(fingers(), [&](auto& one) { return bool(canOf(one)); }));
    if (isSprayed != wasSprayed) (isSprayed ? onBegan : onEnded)();
    isSprayed ? PaintSurface::frame() : PaintSurface::disabled();
}

bool SprayedSurface::paints(const Finger& finger) {
    can = canOf(finger);
    return bool(can);
}

Ref<SprayCan> SprayedSurface::canOf(const Finger& finger) const {
    auto held = draggedBy(finger);
    auto one = held ? held->get<SprayCan>() : nullptr;
    return one && one->isSpraying() && isReached(one->nozzle->position()) ? one : nullptr;
}

bool SprayedSurface::isReached(Vec2 place) const {
    auto isPartOf = [&](const Object& whole) {
        auto above = object().parent();
        while (above && above != &whole) above = above->parent();
        return bool(above);
    };
    for (auto& one : collidersAt(place))
        if (!one->get<Movable>() && !one->get<Spot>() && !isPartOf(one->object())) return &one->object() == &object();
    return false;
}
