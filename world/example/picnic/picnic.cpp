#include "world/example/picnic/picnic.h"

namespace picnic {

CookingPot::CookingPot() {
    takes = "Food";
    change = Conversion::hot;
    seconds = 2;
    sound = "bubbles";
}

void CookingPot::done(Ref<Movable>) {
    World::effectAt(objectTemplate("core/effects/puff"), position());
    World::soundFrom("pop", position());
}

}  // namespace picnic
