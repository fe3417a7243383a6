#include "core/scene_components/in_between.h"

#include "engine/figure.h"
#include "engine/on_its_way.h"

void playInBetween(Component& caller, Ref<Animator> animator, const std::string& answer) {
    bool isFigure{animator->get<Figure>()};
    if (isFigure && motion::isOnItsWay(animator)) return;  // else it would slide along
    auto goesRound = [&](const std::string& state) {
        auto found = animator->repertoire().find(state);
        return found && found->movement.goesRound && found->movement.flag.empty();
    };
    std::string doing = animator->state();
    bool wentOn = goesRound(doing), endsItself = !goesRound(answer);
    animator->play(answer);
    bool goesBackItself = endsItself && (!wentOn || (isFigure && doing == animator->rest()));
    if (goesBackItself || doing == answer) return;
    constexpr float early = 0.1f;  // before the answer ends, and a figure would rest
    std::string then = wentOn ? doing : animator->rest();
    caller.after(animator->length() / animator->speed - early, [animator, then, answer] {
        if (animator && animator->state() == answer) animator->play(then);
    });
}
