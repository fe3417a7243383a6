#include "town/river.h"

#include "world/world.h"

namespace town {

River::River() {
    room = 99;
    isWide = true;
}

void River::came(Movable& thing) {
    if (effect && !World::instance->isQuiet()) World::effectAt(effect, {thing.position().x, position().y});
    World::soundFrom("splash", position());
    run(carry(&thing));
}

/// It stays a thing of the river, so the child can fish it out on the way.
Routine River::carry(Ref<Movable> thing) {
    float time = 0;
    while (thing && thing->spot() == this && thing->object().localPosition().x < end) {
        time += frameLength;
        Vec2 at = thing->object().localPosition();
        float bobbing = 0.06f * std::sin(time * 3);
        float middle = thing->middle().x - position().x;
        at.x += 0.04f * (std::clamp(middle, -inSight, inSight) - middle);
        thing->object().setLocalPosition({at.x + movementSpeed * frameLength, mix(at.y, bobbing, 0.08f)});
        co_await nextFrame();
    }
    if (thing && thing->spot() == this) thing->throwOut({3, 4});
}

}  // namespace town
