#include "games/mazes/sleep_walk/sleep_walk.h"

#include "games/mazes/walk_play.h"

namespace sleep_walk {

TEST(SleepWalk, PlaysTwoRoadsToItsReward) {
    Play play("SleepWalk");
    auto game = play.first<SleepWalkGame>();
    EXPECT_EQ(game->walkerAnimator->state(), "stand_asleep");
    play.wait(5);
    EXPECT_EQ(game->walkerAnimator->state(), "sleepwalk");
    EXPECT_GE(walk_play::mendRoads(play), 12);
    EXPECT_FALSE(findObject("Confetti")) << "nobody is woken";
    play.waitFor("MiniGame", 10);
}

TEST(SleepWalk, AnyChildCanPlayIt) { childPlays("SleepWalk", 600); }

}  // namespace sleep_walk
