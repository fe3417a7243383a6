/*
 * Plays the game by tapping rockets: two children up to the win, one child against the computer's
 * pace, and a simulated child. The burst helper waits until a rocket is in reach, so the tests
 * need not know when the next one rises.
 */
#include "games/arcade/party/fireworks/fireworks.h"

#include "games/arcade/party/party_test.h"

namespace fireworks {

// In reach means a height between -0.5 and 2.5.
bool isInReach(Ref<Rocket> rocket) { return std::abs(rocket->position().y - 1) < 1.5f && rocket->object().isActive(); }

/// Waits until one of that side can be touched, and touches it.
Ref<Rocket> burst(Play& play, int side) {
    Ref<Rocket> next;
    play.waitFor([&] {
        // The loop runs on after a match, so of several rockets in reach the last one listed is
        // tapped.
        for (auto& rocket : play.all<Rocket>())
            if (rocket->side == side && isInReach(rocket)) next = rocket;
        return bool(next);
    });
    play.tap(next);
    return next;
}

TEST(Fireworks, TwoChildrenPlayToTheNextGame) {
    Play play("FireCrackerTwoPlayer");
    play.tap(Vec2{0, 4.2f});  // an impatient child
    auto game = beginParty(play, false);
    burst(play, 1);
    EXPECT_EQ(game->points, (std::vector<float>{0, 1}));
    while (!game->isWon) burst(play, 0);
    EXPECT_EQ(game->points, (std::vector<float>{20, 1}));

    burst(play, 1);  // one that still flies
    EXPECT_EQ(game->points[1], 1) << "the game is decided";
    endParty(play, 0, game->nextGame());
}

TEST(Fireworks, TheComputerBurstsItsOwnRocketsAndLeavesTimeToWin) {
    Play play("FireCrackerTwoPlayer");
    auto game = beginParty(play, true);
    EXPECT_TRUE(burst(play, 1)->object().isActive()) << "a child's finger does nothing to them";
    play.wait(80);  // a slow child needs as long
    // After 80 seconds the computer must have scored, yet still be short of the goal of 20, so
    // that a slow child could have won.
    EXPECT_GT(game->points[1], 2);
    EXPECT_LT(game->points[1], 20);
    play.waitFor([&] { return game->isWon; }, 300);
    play.waitFor([&] { return game->screens->winner->isActive(); }, 4);
    EXPECT_EQ(game->screens->winnerImage->picture, game->screens->playerImage[1]->picture);
}

TEST(Fireworks, AnyChildCanPlayIt) { childPlays("FireCrackerTwoPlayer", 600); }

}  // namespace fireworks
