/*
 * Plays the real scene with simulated fingers, once for each rule of the match: what a closed, an
 * open and a burnt mouth do to the score, when help appears, and how even the sides are. The flag
 * of beginParty chooses between two children (false) and a match against the computer (true).
 */
#include "games/arcade/party/feeding_animal/feeding_animal.h"

#include "games/arcade/party/party_test.h"

namespace feeding_animal {

TEST(FeedingAnimal, AnOpenMouthEatsAndAClosedOneDoesNot) {
    Play play("FeedingAnimal");
    beginParty(play, false);
    auto& game = *play.first<FeedingAnimalParty>();
    auto& animal = *game.animals[0];
    // Food has to reach the closed mouth first, or a score of 0 would prove nothing.
    play.waitFor([&] { return animal.animator->state() == "drop"; }, 4);
    EXPECT_EQ(game.points, (std::vector<float>{0, 0}));

    play.press(game.animals[0]);
    play.waitFor([&] { return game.points[0] == 1; }, 3);
    play.moveTo(Vec2{-2.6f, 2.5f});  // the finger slips off while it chews
    play.wait(0.7f);
    EXPECT_EQ(animal.animator->state(), "idle");
    play.moveTo(game.animals[0]);

    play.waitFor([&] { return animal.animator->state() == "spicy"; }, 15);
    // Taken after the chilli is in the mouth, so the later comparison shows that it neither adds
    // nor takes a point.
    float before = game.points[0];
    play.wait(0.6f);
    EXPECT_FALSE(animal.isFree);
    play.wait(0.2f);
    EXPECT_EQ(animal.animator->state(), "open") << "the finger still holds it";
    EXPECT_EQ(game.points[0], before);

    play.waitFor([&] { return game.isWon; }, 30);
    play.lift();
    EXPECT_EQ(game.points, (std::vector<float>{16, 0}));
    endParty(play, 0, game.nextGame());
}

TEST(FeedingAnimal, WhoGrabsAtTheFoodIsShownTheAnimal) {
    Play play("FeedingAnimal");
    auto game = beginParty(play, true);
    bool isShown = false;
    // At most 40 taps with half a second after each, so help has about 20 seconds to appear.
    for (int taps = 0; taps < 40 && !isShown; taps++) {
        play.tap(Vec2{randomFloat(-5, -1), randomFloat(1, 3)});
        play.wait(0.5f);
        isShown = game->screens->help->isShown();
    }
    EXPECT_TRUE(isShown);
    EXPECT_FALSE(game->isWon);
}

TEST(FeedingAnimal, TwoChildrenWhoHoldOnGetNearlyTheSame) {
    for (float width : partyScreens) {
        Play play("FeedingAnimal");
        setScreenWidth(width);
        auto game = beginParty(play, false);
        auto& animals = play.first<FeedingAnimalParty>()->animals;
        TwoHands hands(animals[0]->playerCollider->position());
        play.waitFor([&] { return game->isWon; }, 30);
        // With the ninth bite a chilli, 17 bites make 16 points; with the seventh and the
        // fourteenth, 16 bites make 14. The loser is just one bite behind.
        EXPECT_EQ(game->points, (std::vector<float>{16, 14})) << "a chilli is every ninth bite here, every seventh there";
    }
}

TEST(FeedingAnimal, TheComputerEatsByItselfAndSlowerThanAChild) {
    Play play("FeedingAnimal");
    auto game = beginParty(play, true);
    play.press(Vec2{2.6f, -2});  // its animal
    play.wait(25);
    play.lift();
    // A round of the feeder lasts 4 seconds, which gives about six openings in 25 seconds. The
    // upper bound shows that the finger held on its animal does not keep the mouth open.
    EXPECT_GT(game->points[1], 2);
    EXPECT_LT(game->points[1], 9);
    play.waitFor([&] { return game->isWon; }, 200);
}

TEST(FeedingAnimal, AnyChildCanPlayIt) { childPlays("FeedingAnimal", 600); }

}  // namespace feeding_animal
