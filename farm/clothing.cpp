#include "farm/clothing.h"

#include "core/world/spot.h"
#include "core/world/world.h"
#include "engine/sprite.h"

namespace farm {

void Clothing::created() {
    folded = get<Sprite>()->picture;
    Movable::created();
}

bool Clothing::hangs() const { return spot() && spot()->hangs; }

/// Taken off the line, it has to hang as long again.
void Clothing::moved() {
    stopCalls();
    get<Sprite>()->picture = isCarried() || isFalling() || hangs() ? hung : folded;
    setWet(wet);
    if (wet && hangs()) after(dries, &Clothing::dry);
}

void Clothing::setWet(bool isWet) {
    wet = isWet;
    get<Sprite>()->colour = wet ? Colour{0.74f, 0.84f, 0.96f} : Colour{1, 1, 1};
    bool isDripping = wet && get<Sprite>()->picture == hung;
    if (isDripping == drips->isPlaying()) return;
    isDripping ? drips->play() : drips->stop();
}

void Clothing::dry() {
    setWet(false);
    World::soundFrom("sparkle", position());
    World::effectAt(objectTemplate("core/effects/spark"), middle());
    punchScale(&object(), object().localScale() * 0.12f, 0.4f);
}

}  // namespace farm
