/*
 * Lets a held can spray its colour on surfaces. The can keeps its state in since, which is both
 * the start of the rainbow's clock and, below 0, the sign that it is off. Each surface looks every
 * frame for a spraying can whose nozzle reaches it, and paints with that can's colour.
 */
#include "core/world/spray_can.h"

#include "core/world/movable.h"
#include "core/world/world.h"
#include "engine/collider.h"

Colour SprayCan::paint() const {
    if (rainbow.empty()) return canColour;
    constexpr float pace = 1.6f;  // colours a second
    size_t count = rainbow.size();
    float at = static_cast<float>(gameSeconds() - since) * pace;
    auto first = static_cast<size_t>(at);
    // Half a second after since, at is 0.8: four fifths of the way from the first colour to the
    // second. The remainder leads from the last back to the first.
    return mix(rainbow[first % count], rainbow[(first + 1) % count], at - std::floor(at));
}

/// Not with something on its head.
void SprayCan::pressed() {
    if (get<Movable>()->height() > 1 || isPointerOverInterface()) return;
    // Set back by a random time, so a rainbow does not begin with the same colour at each press.
    since = gameSeconds() - randomFloat(0, static_cast<float>(rainbow.size()));
    spray->colour = paint();
    spray->play();
    World::loop(spraySound, object());
}

void SprayCan::dragged() {
    if (isSpraying()) spray->colour = paint();
}

void SprayCan::stop() {
    if (!isSpraying()) return;
    since = -1;
    spray->stop();
    World::endLoop(spraySound, object());
}

void SprayedSurface::frame() {
    auto held = draggedObject();
    auto now = held ? held->get<SprayCan>() : nullptr;
    if (now && !(now->isSpraying() && isReached(now->nozzle->position()))) now = nullptr;
    bool isNew = bool(now) != bool(can);
    // Set before the actions and before painting, since penColour() and brushAt() read it.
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
    // Things to carry and the wholes this belongs to are passed over; the first other collider
    // decides.
    for (auto& one : collidersAt(place))
        if (!one->get<Movable>() && !isPartOf(one->object())) return &one->object() == &object();
    return false;
}

Json SprayedSurface::captureState() const { return hasPainted ? keptPicture(seenTexture) : Json(); }

void SprayedSurface::restoreState(const Json& state) {
    auto kept = pictureIn(state);
    if (!kept) return;
    setPixels(kept);
    hasPainted = true;
}
