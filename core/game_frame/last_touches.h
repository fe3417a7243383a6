#pragma once
#include <ranges>

#include "core/game_frame/meal.h"
#include "core/game_frame/touch_each.h"
#include "core/motion/pulled.h"
#include "core/motion/steered.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/play.h"

// What a child does in tests when the last round is over.

/// Hands out the foods of a meal as soon as they lie there, the front-most first.
inline void handOut(Play& game, float pause = 0.5f) {
    game.waitFor([&] { return game.first<Helping>() != nullptr; });
    auto foods = game.all<Helping>();
    for (auto& food : std::views::reverse(foods)) {
        if (!food->get<Collider>()->isOn()) continue;
        game.tap(food);
        game.wait(pause);
    }
}

/// Touches whatever waits for that, one after another.
inline void touchAll(Play& game, float pause = 0.6f) {
    auto each = game.first<TouchEach>();
    auto isAnyWaiting = [&] { return each && !each->waiting().empty(); };
    game.waitFor(isAnyWaiting);
    while (isAnyWaiting()) {
        game.tap(each->waiting().front());
        game.wait(pause);
    }
}

/// Leads what waits to be steered to all that it is to catch.
inline void steerToAll(Play& game) {
    Ref<Steered> steered;
    game.waitFor([&] {
        for (auto& one : game.all<Steered>())
            if (one->nextMove().thing) steered = one;
        return bool(steered);
    });
    auto touched = steered->object().getBelow<Collider>();
    game.press(touched ? touched->bounds().middle() : steered->position());
    for (int still = 0; still < 25 && steered; still++) {  // more may come in a moment
        auto next = steered->nextMove().goal;
        if (next) {
            game.moveTo(next->position());
            game.waitFor([&] { return !steered || steered->nextMove().goal != next; }, 8);
            still = 0;
        } else {
            game.wait(0.05f);
        }
    }
    game.lift();
}

/// Pulls a train along, stroke by stroke, until it is where it should be.
inline void pullAlong(Play& game) {
    constexpr float stroke = 5;
    Ref<Pulled> pulled;
    game.waitFor([&] {
        for (auto& one : game.all<Pulled>())
            if (one->isGoing()) pulled = one;
        return bool(pulled);
    });
    while (pulled && pulled->isGoing()) {
        Vec2 middle = mainCamera()->position() - Vec2{0, 0.6f}, from{pulled->wayLeft() < 0 ? stroke : -stroke, 0};
        game.press(middle + from);
        game.moveTo(middle - from);
        game.lift();
        game.wait(0.15f);
    }
}
