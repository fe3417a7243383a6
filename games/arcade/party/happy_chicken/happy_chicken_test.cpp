/*
 * Checks by touch that a move lays one egg at the place the hen leaves, that the egg hatches and
 * goes, and that fifty win. Further tests cover the yards' corners on several screen widths, the
 * computer's pace over a minute and a whole game by a simulated child.
 */
#include "games/arcade/party/happy_chicken/happy_chicken.h"

#include "games/arcade/party/party_test.h"

namespace happy_chicken {

TEST(HappyChicken, AHenLaysAnEggWhereverItLeaves) {
    Play play("HappyMrsChicken");
    beginParty(play, false);
    auto& game = *play.first<HappyChickenParty>();
    auto& hen = game.hens[0];
    Vec2 home = hen->position();
    play.tap(Vec2{-5, 1});
    play.tap(Vec2{-2, 1});  // an impatient child
    // Covers a whole hop: 0.3 seconds until the egg and 0.2 for the jump.
    play.wait(0.6f);
    EXPECT_NEAR(hen->position().x, -5, 0.01f) << "one move at a time";
    ASSERT_EQ(play.all<Egg>().size(), 1);
    auto egg = play.first<Egg>();
    EXPECT_LT(distance(egg->position(), home), 0.01f);
    play.waitFor([&] { return egg && egg->position().x < partyField(0).min.x; }, 8);
    play.waitFor([&] { return !egg; }, 4);

    for (int i = 0; !game.isWon; i++) {
        // Switches between x 5 and 2, and the wait below is as long as one hop, so the yard is
        // ready for the next touch.
        play.tap(Vec2{i % 2 ? 2.f : 5.f, -1.5f});
        play.wait(0.5f);
    }
    // The single point of side 0 is the egg from the first tap above.
    EXPECT_EQ(game.points, (std::vector<float>{1, 50}));
    play.tap(Vec2{-3, -1});
    play.wait(1);
    EXPECT_EQ(game.points[0], 1) << "the game is decided";
    endParty(play, 1, "HippoGame");
}

TEST(HappyChicken, BothHensComeToTheFarCornersOfTheirYards) {
    for (float width : partyScreens) {
        Play play("HappyMrsChicken");
        setScreenWidth(width);
        beginParty(play, false);
        auto& hens = play.first<HappyChickenParty>()->hens;
        {
            TwoHands hands(outerCorner());
            play.wait(0.1f);
        }
        play.wait(0.6f);
        EXPECT_NEAR(hens[0]->position().x, outerCorner().x, 0.1f);
        EXPECT_NEAR(hens[1]->position().x, -outerCorner().x, 0.1f);
        // This lies 1 from the field's outer edge, so the hen is held at 1.2 from it.
        play.tap(partyField(0).min + Vec2{1, 7});
        play.wait(0.6f);
        constexpr Vec2 face{0, 2.2f};
        EXPECT_TRUE(touchableAt(hens[0]->position() + face)->get<Hen>()) << "and not the back button";
    }
}

TEST(HappyChicken, TheComputerTakesItsTime) {
    Play play("HappyMrsChicken");
    auto game = beginParty(play, true);
    for (int second = 0; second < 60; second++) {
        play.tap(Vec2{3, -2});
        play.wait(1);
    }
    // Pauses of 1.5 to 5.5 seconds make about 17 eggs a minute. If the taps on the computer's yard
    // counted too, the upper bound would be passed.
    EXPECT_GT(game->points[1], 10);
    EXPECT_LT(game->points[1], 30);
    play.waitFor([&] { return game->isWon; }, 300);
}

TEST(HappyChicken, AnyChildCanPlayIt) { childPlays("HappyMrsChicken", 600); }

}  // namespace happy_chicken
