/*
 * Stops the particles named "Confetti" and destroys them only after half a second's fading.
 */
#include "core/effects/confetti.h"

#include "engine/motion.h"
#include "engine/particles.h"

void endConfetti() {
    for (auto& rain : findAll<Particles>()) {
        if (rain->name() != "Confetti") continue;
        rain->stop();
        motion::fade(rain, 0, 0.5f).then([rain] { rain->destroy(); });
    }
}
