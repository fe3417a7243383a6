#include "games/colouring/alive.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "games/colouring/soaking.h"

void Alive::created() {
    usual = get<Animator>()->state();
    if (glad.empty()) glad = get<Figure>() ? "happy" : "hop";
}

void Alive::started() { makeTouchable(object()); }

void Alive::cheer() {
    auto animator = get<Animator>();
    animator->playAnew(glad);
    stopCalls();
    after(animator->length(), [=, this] { animator->play(usual); });
}

void Alive::celebrate() {
    if (get<Figure>() && get<Animator>()->knows("dance")) usual = "dance";
    cheer();
}

void Alive::greet() {
    cheer();
    play(sound);
}
