/*
 * Pops at the balloon's place, which has to be read before it is destroyed.
 */
#include "core/world/balloons/balloon.h"

#include "core/world/world.h"

void FloatingBalloon::blastBalloon() {
    World::effectAt(objectTemplate("core/effects/pop"), middle());
    World::soundFrom("pop", position());
    destroy();
}
