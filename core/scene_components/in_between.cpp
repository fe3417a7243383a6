#include "core/scene_components/in_between.h"

#include "engine/figure.h"

void playInBetween(Component& caller, Ref<Animator> animator, const std::string& answer) {
    std::string doing = animator->state();
    auto state = animator->repertoire().find(doing);
    bool goesBackItself = doing == animator->rest() && animator->get<Figure>();
    bool lasts = state && state->movement.goesRound && state->movement.flag.empty() && !goesBackItself;
    animator->play(answer);
    if (!lasts || doing == answer) return;
    constexpr float early = 0.1f;  // before the answer ends, and a figure would rest
    caller.after(animator->length() - early, [animator, doing, answer] {
        if (animator && animator->state() == answer) animator->play(doing);
    });
}
