/*
 * Sends friends to their place and back, with `isAway` deciding whether a call or a return still
 * has anything to do. `isThere` becomes true only when the hop has landed, so `goOn` leaves those
 * on their way alone.
 */
#include "core/drag/joins_in.h"

#include <algorithm>

#include "engine/animator.h"
#include "engine/game.h"
#include "engine/visual.h"

void JoinsIn::call() {
    float delay = 0;
    for (auto& one : findAll<JoinsIn>()) one->after(std::exchange(delay, delay + 0.15f), &JoinsIn::join);
}

void JoinsIn::sendHome() {
    for (auto& one : findAll<JoinsIn>()) one->goHome();
}

void JoinsIn::goOn() {
    for (auto& one : findAll<JoinsIn>())
        if (one->isThere) one->object().getBelow<Animator>()->play(one->state);
}

void JoinsIn::join() {
    if (std::exchange(isAway, true)) return;
    motion::stopAll(this);
    home = object().localPosition();
    // Taken from y, because x is negative in a figure that looks the other way.
    sizeAtHome = object().localScale().y;
    shiftOrder(this, front);
    hop(place, size, state);
}

void JoinsIn::goHome() {
    // Comes before the check: a friend whose delayed `join` is still waiting is not away yet, but
    // would set out after being sent home.
    stopCalls(&JoinsIn::join);
    if (!std::exchange(isAway, false)) return;
    isThere = false;
    shiftOrder(this, -front);
    hop(home, sizeAtHome, "idle");
}

bool JoinsIn::movesHome(Vec2 by, float growth) {
    if (!isAway) return false;
    home += by;
    sizeAtHome *= growth;
    return true;
}

void JoinsIn::hop(Vec2 to, float scale, const std::string& then) {
    constexpr float stride = 3, perHop = 0.35f;
    auto above = object().parent();
    Vec2 goal = above ? above->world()(to) : to;
    // A distance of 7 gives 7 / 3 = 2 hops in 0.7 seconds; however far it is, 5 hops in 1.75
    // seconds must do.
    int hops = std::clamp(static_cast<int>(distance(position(), goal) / stride), 2, 5);
    float seconds = perHop * static_cast<float>(hops);
    object().getBelow<Animator>()->play("happy");
    jump(this, goal, 1, hops, seconds).then([this, then] {
        isThere = isAway;
        object().getBelow<Animator>()->play(then);
    });
    scaleTo(this, Vec2{object().localScale().x < 0 ? -scale : scale, scale}, seconds);
}

std::string JoinsIn::mistakeInScene() const {
    auto animator = object().getBelow<Animator>(true);
    return animator && animator->knows(state) ? "" : "who joins in needs a figure that knows " + state;
}
