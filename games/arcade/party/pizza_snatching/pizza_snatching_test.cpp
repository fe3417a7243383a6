#include "games/arcade/party/pizza_snatching/pizza_snatching.h"

#include "games/arcade/party/party_test.h"

namespace pizza_snatching {

/// Until the pizza lies on the table.
PizzaSnatchingParty& serve(Play& play, bool isAgainstComputer) {
    auto& game = *play.first<PizzaSnatchingParty>();
    beginParty(play, isAgainstComputer);
    return game;
}

TEST(PizzaSnatching, PlaysToTheNextGame) {
    Play play("PizzaSnatchingMain");
    auto& game = *play.first<PizzaSnatchingParty>();
    play.tap(game.screens->selectionPanel->child("TwoPlayers"));
    Picture hand = game.hands[0]->picture;
    EXPECT_NE(game.chosenHands[0], game.chosenHands[1]);
    for (int i = 0; i < 5; i++) play.tap(game.upArrows[0]);
    EXPECT_EQ(game.hands[0]->picture, hand) << "once round all hands";
    play.tap(game.screens->startPanel->child("Ready"));
    play.wait(2);
    ASSERT_EQ(game.slices().size(), 7);

    play.tap(outerCorner());  // anywhere on its half
    play.tap(outerCorner());  // too soon
    play.wait(0.7f);
    EXPECT_LE(game.sliceCount[0], 1);
    while (!game.isWon) {
        play.tap(Vec2{4, 1});
        play.wait(0.7f);
        EXPECT_LE(game.sliceCount[0] + game.sliceCount[1], 7);
    }
    EXPECT_EQ(game.points, (std::vector<float>{0, 5}));
    for (auto& star : game.progress[1]->children()) EXPECT_EQ(star->get<Sprite>()->picture, game.filledStar);
    endParty(play, 1, "HappyMrsChicken");
}

TEST(PizzaSnatching, APizzaSharedEvenlyGivesNoStar) {
    Play play("PizzaSnatchingMain");
    auto& game = serve(play, false);
    game.slices().front()->destroy();  // seven cannot be shared
    while (!game.slices().empty()) {
        bool isSecond = game.sliceCount[0] > game.sliceCount[1];
        play.tap(Vec2{isSecond ? 4.f : -4.f, 1});
        play.wait(0.7f);
    }
    play.waitFor([&] { return game.slices().size() == 7; }, 2);
    EXPECT_EQ(game.points, (std::vector<float>{0, 0}));
}

TEST(PizzaSnatching, TheComputerWaitsForTheChildAndSnatchesBlindly) {
    Play play("PizzaSnatchingMain");
    auto& game = serve(play, true);
    play.tap(Vec2{4, 1});
    play.wait(4);
    EXPECT_EQ(game.slices().size(), 7);
    play.tap(Vec2{-4, 1});
    play.waitFor([&] { return game.isWon; }, 900);
    EXPECT_EQ(game.points[1], 5);
}

TEST(PizzaSnatching, WhoPlaysAgainKeepsTheChosenHands) {
    Play play("PizzaSnatchingMain");
    auto game = play.first<PizzaSnatchingParty>();
    play.tap(game->screens->selectionPanel->child("TwoPlayers"));
    for (int other = game->chosenHands[1]; game->chosenHands[0] != other;) play.tap(game->upArrows[0]);
    auto chosen = game->chosenHands;
    game->beginAgain();
    play.waitFor([&] { return !game && play.first<PizzaSnatchingParty>(); });
    EXPECT_EQ(play.first<PizzaSnatchingParty>()->chosenHands, chosen);
}

TEST(PizzaSnatching, IsFairToBothSides) {
    expectFair("PizzaSnatchingMain", [](Play&, int side) -> std::optional<Vec2> { return Vec2{side == 0 ? -4.f : 4.f, 1}; });
}

TEST(PizzaSnatching, AnyChildCanPlayIt) { childPlays("PizzaSnatchingMain", 600); }

}  // namespace pizza_snatching
