/*
 * Plays the car game by a fixed script, which checks the laugh, a piece that does not fit and the
 * scene at home, then once more through childPlays.
 */
#include "games/mazes/car_walk/car_walk.h"

#include "games/mazes/walk_play.h"

namespace car_walk {

TEST(CarWalk, PlaysTwoRoadsToItsReward) {
    Play play("CarWalk");
    auto game = play.first<CarWalkGame>();
    play.waitFor([&] { return game->isMoving; });
    play.tap(game->walker->position() + Vec2{0, 1});
    EXPECT_TRUE(motion::isAnyRunning(game->walkerAnimator)) << "he laughs on his way, too";
    Ref<RopePiece> piece, wrong;
    Ref<WalkHole> hole;
    // The count is tested first, so hole and piece are looked up only while exactly three pieces
    // are there.
    play.waitFor([&] { return play.all<RopePiece>().size() == 3 && (hole = walk_play::openHole(play, piece)); }, 20);
    play.wait(1);
    for (auto& one : play.all<RopePiece>())
        if (!hole->needs(one->get<Sprite>()->picture)) wrong = one;
    play.drag(wrong, hole);
    EXPECT_EQ(hole->filled, 0);
    // The piece needs time to travel back, so its return is waited for, while the hole must be
    // unfilled at once.
    play.waitFor([&] { return !wrong->isOffRope; }, 2);
    EXPECT_GT(wrong->position().y, 0) << "what does not fit hangs on its rope again";

    play.tap(game->walker);
    EXPECT_FALSE(game->walker->get<Collider>()->isOn()) << "one giggle at a time";

    // One, two and three holes; on the first road all have one shape, then one of each group has two.
    EXPECT_GE(walk_play::mendRoads(play), 12);
    EXPECT_TRUE(game->house->dark->isShown() && !game->house->lamp->isShown()) << "he is at home, and the light goes out";
    play.waitFor("MiniGame", 10);
}

TEST(CarWalk, AnyChildCanPlayIt) { childPlays("CarWalk", 600); }

}  // namespace car_walk
