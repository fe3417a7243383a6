#include "world/balloons/balloon.h"

#include "world/world.h"

void FloatingBalloon::tapped() {
    World::effectAt(objectTemplate("core/effects/pop"), middle());
    World::soundFrom("pop", position());
    destroy();
}
