/*
 * Milks by finger and compares squirts, percentages and points, first with two children and then
 * against the computer. Most limits follow from the game's own times: how long a change of pails
 * takes and how often the computer may milk.
 */
#include "games/arcade/party/cow_milking/cow_milking.h"

#include "games/arcade/party/party_test.h"

namespace cow_milking {

// A spot on the hanging teat, about halfway between its position and the tip, from which the drops
// fall 1.7 below.
Vec2 teat(const CowStall& stall, int number) { return stall.teats.at(number)->position() - Vec2{0, 0.8f}; }

TEST(MilkCow, PlaysToTheNextGame) {
    Play play("MilkCowMain");
    auto game = beginParty(play, false);
    auto& stalls = play.first<CowMilkingParty>()->stalls;
    EXPECT_TRUE(stalls[0]->hint()->isShown() && stalls[1]->hint()->isShown());
    {
        TwoHands hands(teat(*stalls[0], 0), teat(*stalls[0], 2));  // both on one cow
        play.wait(0.1f);
    }
    // Two presses make two. Letting go sends a drop as well, but adds nothing.
    EXPECT_EQ(stalls[0]->squirts, 2);
    EXPECT_EQ(stalls[0]->percent->text, "2%");
    EXPECT_FALSE(stalls[0]->hint()->isShown());

    for (int i = 0; !game->isWon; i++) {
        play.tap(teat(*stalls[1], i % 3));
        // The hundredth tap. The pail needs half a second to go down, and the milk is in it until
        // then.
        if (i == 99) {
            EXPECT_EQ(stalls[1]->percent->text, "100%") << "as long as the milk is in it";
        }
        if (i == 120) {
            EXPECT_EQ(game->points[1], 1);
            EXPECT_EQ(game->screens->playerScore[1]->text, "25%");
            // A change of pails lasts 0.5 + 0.3 + 1.1 + 0.2 + 0.4 = 2.5 seconds. Taps during that
            // time are lost.
            play.wait(2.5f);
        }
    }
    EXPECT_EQ(game->points, (std::vector<float>{0, 4}));
    play.tap(teat(*stalls[0], 0));
    EXPECT_EQ(stalls[0]->squirts, 2) << "the game is decided";
    endParty(play, 1, "FireCrackerTwoPlayer");
}

TEST(MilkCow, TheComputerBeginsWithTheChildAndIsSlower) {
    Play play("MilkCowMain");
    auto game = beginParty(play, true);
    auto& stalls = play.first<CowMilkingParty>()->stalls;
    // A finger on the computer's cow neither milks it nor wakes the computer.
    play.tap(teat(*stalls[1], 0));
    play.wait(3);
    EXPECT_EQ(stalls[1]->squirts, 0);
    play.tap(teat(*stalls[0], 0));
    play.wait(21);
    EXPECT_TRUE(stalls[0]->hint()->isShown()) << "after a rest the hand comes back";
    // The computer starts a second after the child and milks every 0.4 to 0.8 seconds. The 20
    // seconds that remain hold about 26 squirts at the slowest and 51 at the fastest.
    EXPECT_GE(stalls[1]->squirts, 25);
    EXPECT_LE(stalls[1]->squirts, 51);
    play.waitFor([&] { return game->isWon; }, 400);
    int end = stalls[1]->squirts;
    play.wait(3);
    EXPECT_EQ(stalls[1]->squirts, end);
}

TEST(MilkCow, AFingerThatLayThereBeforeDoesNotKeepTheComputerFromBeginning) {
    Play play("MilkCowMain");
    auto& game = *play.first<CowMilkingParty>();
    auto& stalls = game.stalls;
    play.tap(game.screens->selectionPanel->child("OnePlayer"));
    play.wait(1);
    input::fingerDown(1, mainCamera()->toScreen(teat(*stalls[0], 0)));
    play.wait(0.1f);
    play.tap(game.screens->startPanel->child("Ready"));
    // This finger came down before the stall was ready, so its release comes without a counted
    // press. The next tap must still wake the computer.
    input::fingerUp(1);
    play.wait(0.1f);
    play.tap(teat(*stalls[0], 0));
    play.wait(3);
    EXPECT_GT(stalls[1]->squirts, 0);
}

TEST(MilkCow, IsFairToBothSides) {
    expectFair("MilkCowMain", [](Play& play, int side) -> std::optional<Vec2> {
        auto& stall = *play.first<CowMilkingParty>()->stalls[side];
        // No place to tap while the pail is away.
        if (!stall.isReady) return {};
        return teat(stall, randomInt(0, 3));
    });
}

TEST(MilkCow, AnyChildCanPlayIt) { childPlays("MilkCowMain", 600); }

}  // namespace cow_milking
