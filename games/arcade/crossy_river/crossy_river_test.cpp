#include "games/arcade/crossy_river/crossy_river.h"

#include "core/game_frame/last_touches.h"
#include "engine/interface/button.h"
#include "games/arcade/stone_run_test.h"

namespace crossy_river {

struct CrossyRiver : testing::TestWithParam<int> {};

TEST_P(CrossyRiver, PlaysToItsReward) {
    Play game("CrossyRiver");
    auto& river = *game.first<SceneManagerCrossyRiver>();
    runToTheFarSide(
        game, GetParam(), [&] { pressSpring(game, 0.4f); }, 0.7f);
    game.waitFor([&] { return river.giftBox->isShown(); }, 12);
    game.wait(1.2f);
    game.tap(river.giftBox->position());
    game.waitFor([&] { return river.bananaPopUp->isShown(); }, 3);
    EXPECT_GT(river.bananaCount, 4);
    game.wait(0.2f * static_cast<float>(river.bananaCount) + 0.5f);
    EXPECT_EQ(river.bananaCountText->text, std::to_string(river.bananaCount));
    handOut(game);
    game.waitFor("MiniGame", 10);
}
INSTANTIATE_TEST_SUITE_P(Lost, CrossyRiver, testing::Values(0, 1, 2));

TEST(CrossyRiverStones, ATapTooEarlyIsAHopOnTheSpot) {
    Play game("CrossyRiver");
    auto& river = *game.first<SceneManagerCrossyRiver>();
    auto tap = [&] { game.tap(mainCamera()->position() + Vec2{0.5f, 2.6f}); };
    constexpr int taps = 12;
    for (int i = 0; i < taps; i++) {
        tap();
        game.wait(0.5f);
        EXPECT_TRUE(mainCamera()->view().holds(river.hero->position()));
    }
    EXPECT_LT(river.jumpCount, taps);
    game.waitFor([&] { return river.canJump; }, 2);
    auto stone = river.obstacleList.at(river.jumpCount - 1);
    EXPECT_LT(distance(river.hero->position(), stone->seat->position()), 0.01f) << "in the middle of its stone";
}

TEST(CrossyRiverStones, WhereThereAreTwoWaysTheFingerChooses) {
    for (bool isUpper : {false, true}) {
        Play game("CrossyRiver");
        auto& river = *game.first<SceneManagerCrossyRiver>();
        auto next = [&] { return river.obstacleList.at(river.jumpCount); };
        auto tap = [&](Vec2 place) { game.tap(Vec2{std::min(place.x, mainCamera()->view().max.x - 0.5f), place.y}); };
        while (!river.otherWay.at(river.jumpCount) || river.spring) {
            if (river.spring)
                pressSpring(game, 0.1f);
            else
                tap(next()->position());
            game.wait(0.8f);
        }
        auto chosen = isUpper ? river.otherWay.at(river.jumpCount) : next();
        game.waitFor([&] { return mainCamera()->view().max.x > chosen->position().x + 0.5f; }, 5);
        game.tap(chosen->position());
        game.wait(0.8f);
        EXPECT_EQ(river.hero->parent(), chosen->seat);
    }
}

TEST(CrossyRiverStones, AfterAFallTheNextOneIsInView) {
    Play game("CrossyRiver");
    auto& river = *game.first<SceneManagerCrossyRiver>();
    while (river.jumpCount == 0 || river.spring) {
        if (river.spring)
            pressSpring(game, 0.1f);
        else
            game.tap(river.obstacleList.at(river.jumpCount)->position());
        game.wait(0.8f);
    }
    game.waitFor([&] { return !river.canJump; }, 30);
    game.waitFor([&] { return river.canJump; }, 10);
    EXPECT_TRUE(river.help->next().thing);
}

TEST(CrossyRiverStones, WithoutHeartsItBeginsAgain) {
    Play game("CrossyRiver");
    auto& river = *game.first<SceneManagerCrossyRiver>();
    for (int left : {1, 0, -1}) {
        game.waitFor([&] { return river.canJump; }, 10);
        do {
            game.tap(mainCamera()->position() + Vec2{0.5f, 2.6f});
            game.wait(1.5f);
        } while (river.spring);  // who stands on the strong ones is safe
        game.waitFor([&] { return river.heartCount == left; }, 20);
    }
    EXPECT_TRUE(river.replayPopUp->isShown());
    game.wait(1);
    game.tap(river.replayPopUp->getBelow<Button>());
    game.waitFor([&] { return game.first<SceneManagerCrossyRiver>() && game.first<SceneManagerCrossyRiver>()->heartCount == 2; },
                 5);
}

TEST(CrossyRiverAtRandom, AnyChildCanPlayIt) { childPlays("CrossyRiver", 600); }

}  // namespace crossy_river
