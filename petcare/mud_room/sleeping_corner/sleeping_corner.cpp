#include "petcare/mud_room/sleeping_corner/sleeping_corner.h"

#include "engine/animator.h"
#include "engine/while.h"
#include "petcare/mud_room/mud_pet.h"
#include "world/world.h"

namespace sleeping_corner {

void CatLamp::answer() {
    constexpr float dark = 0.42f;
    shines = !shines;
    lit->setShown(shines);
    World::soundFrom("click", position());
    punchScale(&object(), {0.08f, -0.08f}, 0.4f);
    fade(night, shines ? 0 : dark, 0.4f);
}

void WindBell::answer() {
    World::soundFrom("star-chime", position());
    isPlaying ? void(punchScale(&object(), {0.08f, -0.08f}, 0.4f)) : void(run(play()));
}

Routine WindBell::play() {
    While playing(isPlaying);
    constexpr float lasts = 16, untilAsleep = 0.5f;
    get<Animator>()->play("turn");
    World::instance->playTune(tune, &object());
    Ref<Movable> lulled;
    float listened = 0;
    for (float time = 0; time < lasts; time += frameLength) {
        co_await nextFrame();
        auto who = place->first();
        if (!who || lamp->isLit()) listened = 0;
        if (!who) lulled = nullptr;
        if (!who || who == lulled || (listened += frameLength) < untilAsleep) continue;
        lulled = who;
        who->get<mud_room::MudPet>()->sleep();
    }
    World::instance->endTune(object());
    get<Animator>()->reset();
}

}  // namespace sleeping_corner
