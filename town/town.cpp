#include "town/town.h"

#include "core/world/creature.h"

namespace town {

float Door::sizeOf(const Movable& thing) const { return thing.get<Creature>() ? size : 1; }

void Door::opened() {
    stopCalls();
    if (isOpen || World::instance->isQuiet()) return showContent();
    after(0.6f, &Door::showContent);  // once the door is shut
}

void Door::showContent() {
    hides = !isOpen;
    for (auto& thing : content()) thing->object().setShown(isOpen);
}

void FloatingBalloon::blastBalloon() {
    World::effectAt(objectTemplate("core/effects/pop"), middle());
    World::soundFrom("pop", position());
    destroy();
}

}  // namespace town
