#include "town/airport/airport.h"
#include "world/world.h"

namespace airport {

void LuggageBelt::ended(Spot& tray) {
    if (auto rider = tray.first(); rider && rider->get<Creature>()) tray.pushOut(*rider);
}

// ---- Looking through things

void LuggageXRay::started() {
    XRay::started();
    looks.resize(trays.size());
}

void LuggageXRay::frame() {
    Ref<Object> nearest;
    for (size_t i = 0; i < trays.size(); i++) {
        auto& look = looks[i];
        auto thing = trays[i]->first();
        bool isHere = thing && trays[i]->object().isActive() && std::abs(thing->position().x - position().x) < reach;
        if (!isHere) thing = nullptr;
        if (look.of != thing || (thing && look.load != thing->load().size())) show(look, thing);
        if (!look.seen) continue;
        look.seen->setPosition(thing->position());
        nearest = look.seen;
    }
    lookTowards(nearest ? nearest->position() - position() : Vec2{0, 1});
}

void LuggageXRay::show(Look& look, Ref<Movable> thing) {
    if (look.seen) look.seen->destroy();
    look = {thing, thing ? thing->load().size() : 0, thing ? lookThrough(*thing) : nullptr};
}

}  // namespace airport
