#include "farm/clothing.h"

#include "engine/collider.h"
#include "engine/sprite.h"
#include "world/spot.h"
#include "world/world.h"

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
    float length = hangs() ? 2 : 1.6f;  // up to its peg
    get<Box>()->size = Vec2{1.6f, length};
    get<Box>()->offset = Vec2{0, length / 2 - 0.2f};
    setWet(wet);
    if (wet && hangs()) after(dries, &Clothing::dry);
}

void Clothing::setWet(bool isWet) {
    wet = isWet;
    bool isDripping = wet && get<Sprite>()->picture == hung;
    get<Sprite>()->colour = isDripping ? Colour{0.74f, 0.84f, 0.96f} : Colour{1, 1, 1};
    if (isDripping == drips->isPlaying()) return;
    isDripping ? drips->play() : drips->stop();
}

void Clothing::blowTo(Vec2 place) {
    blownTo = place;
    letGo();
}

Routine Clothing::missing(Vec2 speed) {
    if (blownTo) co_await run(fly(*std::exchange(blownTo, {}), 6));
    co_await run(Movable::missing(speed));
}

void Clothing::dry() {
    setWet(false);
    World::soundFrom("sparkle", position());
    World::effectAt(objectTemplate("core/effects/spark"), middle());
    punchScale(&object(), object().localScale() * 0.12f, 0.4f);
}

}  // namespace farm
