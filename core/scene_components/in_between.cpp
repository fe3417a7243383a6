#include "core/scene_components/in_between.h"

#include "engine/figure.h"
#include "engine/on_its_way.h"

/// By itself, or walking along with something that it pushes.
static bool isUnderWay(const Animator& figure) {
    Ref<Object> moved = &figure.object();
    bool walksOff = figure.state() == "walk" && figure.rest() != "walk";
    if (walksOff || motion::isOnItsWay(moved)) return true;
    auto now = figure.repertoire().find(figure.state());
    if (!now || now->movement.of != "walk") return false;
    while (moved && !motion::isOnItsWay(moved)) moved = moved->parent();
    return bool(moved);
}

/// Shortly before the answer ends, and a figure would rest. One that was begun anew meanwhile is waited for.
static void goOnAfter(const std::string& answer, const std::string& then, Ref<Animator> animator, Component& caller) {
    constexpr float early = 0.1f;
    float left = (1 - animator->progress()) * animator->length() / animator->speed - early;
    if (left <= 0) return animator->play(then);
    caller.after(left, [=, &caller] {
        if (animator && animator->state() == answer) goOnAfter(answer, then, animator, caller);
    });
}

void playInBetween(Component& caller, Ref<Animator> animator, const std::string& answer) {
    bool isFigure{animator->get<Figure>()};
    if (isFigure && isUnderWay(*animator)) return;  // else it would slide along
    auto goesRound = [&](const std::string& state) {
        auto found = animator->repertoire().find(state);
        return found && found->movement.goesRound && found->movement.flag.empty();
    };
    std::string doing = animator->state();
    bool wentOn = goesRound(doing), endsItself = !goesRound(answer);
    animator->playAnew(answer);
    bool goesBackItself = endsItself && (!wentOn || (isFigure && doing == animator->rest()));
    if (goesBackItself || doing == answer) return;
    goOnAfter(answer, wentOn ? doing : animator->rest(), animator, caller);
}
