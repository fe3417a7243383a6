#pragma once
#include <gtest/gtest.h>

#include "core/effects/passing_stars.h"
#include "engine/camera.h"
#include "engine/play.h"
#include "games/mazes/walk_game.h"

/// For tests: a child that mends roads.
namespace walk_play {

/// The hole that waits for what is offered, once the right piece can be carried there.
inline Ref<WalkHole> openHole(const Play& play, Ref<RopePiece>& piece) {
    Rect view = Rect::around(mainCamera()->object().position(), {12, 7});
    auto isThere = [&](const RopePiece& one) { return one.checkDistance && !one.isDropped && view.holds(one.position()); };
    for (auto& hole : play.all<WalkHole>())
        for (auto& one : play.all<RopePiece>())
            if (view.holds(hole->position()) && hole->get<Collider>()->isWorking() && isThere(*one) &&
                hole->needs(one->get<Sprite>()->picture)) {
                piece = one;
                return hole;
            }
    return nullptr;
}

/// One that is well in view.
inline Ref<PassingStar> star(const Play& play) {
    Rect view = Rect::around(mainCamera()->object().position(), {12, 9});
    for (auto& one : play.all<PassingStar>())
        if (view.holds(one->position()) && one->get<Collider>()->isWorking()) return one;
    return nullptr;
}

/// Up to the end of the second road, or until the game waits for something else; returns how many pieces that took. On the way
/// there are stars to catch.
inline int mendRoads(
    Play& play, const std::function<bool()>& waitsForMore = [] { return false; }) {
    auto game = play.first<WalkGameManager>();
    int placed = 0;
    auto isOver = [&] { return waitsForMore() || (game->levelChanged && game->circleMaskForGameEndTransition->isShown()); };
    while (true) {
        Ref<RopePiece> piece;
        Ref<WalkHole> hole;
        Ref<PassingStar> passing;
        play.waitFor([&] { return isOver() || (hole = openHole(play, piece)) || (passing = star(play)); }, 40);
        if (isOver()) return placed;
        if (!hole) {
            play.tap(passing);
            play.wait(1);
            continue;
        }
        int before = hole->dragCount;
        play.drag(piece, hole);
        EXPECT_EQ(hole->dragCount, before + 1);
        placed++;
    }
}

}  // namespace walk_play
