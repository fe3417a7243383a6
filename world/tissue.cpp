#include "world/tissue.h"

#include "core/scene_components/taps.h"
#include "world/creature.h"
#include "world/world.h"

/// The box may have put it right into the finger.
void Tissue::started() {
    if (!get<Movable>()->isCarried()) blowAwayIn(8);
}

void Tissue::pressed() {
    stopCalls();
    motion::stopAll(&object());
    get<Movable>()->missed = Missed::falls;
    Reaches::pressed();
}

/// A tap on its box leaves time to take it up.
void Tissue::released() { blowAwayIn(isTap() ? 8 : 3); }

void Tissue::touches(Object& thing) {
    std::erase_if(laughs, [](auto& one) { return one.until <= gameSeconds(); });
    auto who = thing.get<Creature>();
    if (!who || std::ranges::any_of(laughs, [&](auto& one) { return one.who == &thing; })) return;
    laughs.push_back({&thing, gameSeconds() + 1.2});
    who->laugh();
}

void Tissue::blowAwayIn(float delay) {
    stopCalls();
    after(delay, [this] {
        auto thing = get<Movable>();
        thing->missed = Missed::rises;
        World::soundFrom("flutter", position());
        moveBy(this, {2.4f, 3}, 1.2f).ease(Ease::sineIn);
        turnBy(this, -160, 1.2f);
        scaleTo(this, 0.1f, 1.2f).ease(Ease::quadIn).then([thing] { thing->destroy(); });
    });
}
