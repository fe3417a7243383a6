#include "games/arcade/crossy_river/crossy_river.h"

#include "engine/interface/button.h"
#include "games/arcade/stone_run_test.h"

namespace crossy_river {

struct CrossyRiver : testing::TestWithParam<int> {};

TEST_P(CrossyRiver, PlaysToItsReward) {
    Play game("CrossyRiver");
    auto& river = *game.first<CrossyRiverGame>();
    runToTheFarSide(game, GetParam());
    game.waitFor([&] { return river.bananaPanel->isShown(); }, 12);
    EXPECT_GT(river.bananaCount, 4);
    game.wait(0.2f * static_cast<float>(river.bananaCount) + 0.5f);
    EXPECT_EQ(river.bananaText->text, std::to_string(river.bananaCount));
    game.waitFor("MiniGame", 10);
}
INSTANTIATE_TEST_SUITE_P(Lost, CrossyRiver, testing::Values(0, 1, 2));

TEST(CrossyRiverStones, ATapTooEarlyIsAHopOnTheSpot) {
    Play game("CrossyRiver");
    auto& river = *game.first<CrossyRiverGame>();
    auto tap = [&] { game.tap(mainCamera()->position() + Vec2{0.5f, 2.6f}); };
    for (int i = 0; i < 12; i++) {
        tap();
        game.wait(0.5f);
        EXPECT_TRUE(mainCamera()->view().holds(river.hero->position()));
    }
    EXPECT_LT(river.jumpCount, 12);
    auto stone = river.stones.at(river.jumpCount - 1);
    EXPECT_LT(distance(river.hero->position(), stone->seat->position()), 0.01f) << "in the middle of its stone";
}

TEST(CrossyRiverStones, DriftAtOneSpeedUntilTheyHaveCarriedHerOutOfView) {
    Play game("CrossyRiver");
    auto& river = *game.first<CrossyRiverGame>();
    game.tap(mainCamera()->position() + Vec2{0.5f, 2.6f});
    game.wait(1);
    while (river.canJump) {
        float drifted = mainCamera()->position().x;
        game.wait(0.1f);
        drifted = mainCamera()->position().x - drifted;
        EXPECT_TRUE(!river.canJump || std::abs(drifted - river.speed * 0.1f) < 0.001f) << drifted;
    }
    EXPECT_FALSE(mainCamera()->view().holds(river.hero->position()));
}

TEST(CrossyRiverStones, WhoIsSlowToFollowTheHandGetsOnAllTheSame) {
    Play game("CrossyRiver");
    auto& river = *game.first<CrossyRiverGame>();
    for (int jumps = 0; jumps < 12; jumps++) {
        game.waitFor([&] { return river.help->isShown(); }, 10);
        game.wait(3);
        game.tap(mainCamera()->position() + Vec2{0.5f, 2.6f});
        EXPECT_EQ(river.jumpCount, jumps + 1);
    }
    EXPECT_EQ(river.heartsLeft, 3);
}

TEST(CrossyRiverStones, AreReachedByJumpsThatStayInThePicture) {
    Play game("CrossyRiver");
    auto& river = *game.first<CrossyRiverGame>();
    for (int width : {1440, 2520}) {
        setScreenWidth(width);
        for (int jumps = 0; jumps < 6; jumps++) {
            game.tap(mainCamera()->position() + Vec2{0.5f, 2.6f});
            for (int frame = 0; frame < 60; frame++) {
                game.wait(1 / 60.f);
                EXPECT_LT(river.heroAnim->get<Figure>()->faceArea().max.y, mainCamera()->view().max.y);
            }
        }
    }
}

TEST(CrossyRiverStones, AnswerAgainWhenSheFallsOnThemFromAbove) {
    Play game("CrossyRiver");
    auto& river = *game.first<CrossyRiverGame>();
    game.tap(mainCamera()->position() + Vec2{0.5f, 2.6f});
    game.waitFor([&] { return river.heartsLeft == 2; }, 20);
    auto stone = river.stones.front();
    EXPECT_NE(stone->anim->state(), stone->answer);
    game.waitFor([&] { return river.canJump; }, 5);
    EXPECT_EQ(stone->anim->state(), stone->answer);
}

TEST(CrossyRiverStones, WithoutHeartsItBeginsAgain) {
    Play game("CrossyRiver");
    auto& river = *game.first<CrossyRiverGame>();
    for (int left : {2, 1, 0}) {
        game.waitFor([&] { return river.canJump; }, 10);
        game.tap(mainCamera()->position() + Vec2{0.5f, 2.6f});
        game.waitFor([&] { return river.heartsLeft == left; }, 20);
    }
    EXPECT_TRUE(river.replayPanel->isShown());
    game.wait(1);
    game.tap(river.replayPanel->getBelow<Button>());
    game.waitFor([&] { return game.first<CrossyRiverGame>() && game.first<CrossyRiverGame>()->heartsLeft == 3; }, 5);
}

TEST(CrossyRiverStones, AFoldedPhoneCostsNoHeart) {
    Play game("CrossyRiver");
    setScreenWidth(2520);
    auto& river = *game.first<CrossyRiverGame>();
    game.tap(mainCamera()->position() + Vec2{0.5f, 2.6f});
    game.waitFor([&] { return river.hero->position().x < mainCamera()->position().x - 7; }, 20);
    setScreenWidth(1440);
    game.wait(0.5f);
    EXPECT_TRUE(river.canJump && !river.isStill);
    EXPECT_TRUE(mainCamera()->view().holds(river.hero->position()));
}

TEST(CrossyRiverAtRandom, AnyChildCanPlayIt) { childPlays("CrossyRiver", 600); }

}  // namespace crossy_river
