/*
 * Plays the walk in place of a child: openHole finds a piece and a hole that match now, and
 * mendRoads drags one after another until the second road is done, returning how many it placed.
 */
#include "games/mazes/walk_play.h"

Ref<WalkHole> walk_play::openHole(const Play& play, Ref<RopePiece>& piece) {
    // Reaches 6 to either side of the camera and 3.5 up and down; holes and pieces farther off are
    // passed over.
    Rect view = Rect::around(mainCamera()->object().position(), {12, 7});
    auto isThere = [&](const RopePiece& one) { return one.canTear && !one.isDropped && view.holds(one.position()); };
    for (auto& hole : play.all<WalkHole>())
        for (auto& one : play.all<RopePiece>())
            if (view.holds(hole->position()) && hole->get<Collider>()->isWorking() && isThere(*one) &&
                hole->needs(one->get<Sprite>()->picture)) {
                piece = one;
                return hole;
            }
    // The caller's piece is left as it was.
    return nullptr;
}

int walk_play::mendRoads(Play& play) {
    auto game = play.first<WalkGameManager>();
    int placed = 0;
    auto isOver = [&] { return game->isSecondRoad && game->endCircle->isShown(); };
    while (true) {
        Ref<RopePiece> piece;
        Ref<WalkHole> hole;
        play.waitFor([&] { return isOver() || (hole = openHole(play, piece)); }, 40);
        if (isOver()) return placed;
        // Read before the drag, to check that it fills exactly one more place.
        size_t before = hole->filled;
        play.drag(piece, hole);
        EXPECT_EQ(hole->filled, before + 1);
        placed++;
    }
}
