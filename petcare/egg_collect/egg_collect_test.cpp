#include "petcare/egg_collect/egg_collect.h"

#include <gtest/gtest.h>

#include "engine/play.h"
#include "petcare/game_menu.h"

namespace egg_collect {

struct Hunt : Play {
    EggCollectGame& now = *EggCollectGame::instance;
    Hunt() : Play("EggCollect") { wait(0.2f); }
};

TEST(EggCollect, PlaysToThreeStars) {
    Hunt game;
    game.waitFor([&] { return bool(game.first<Egg>()); });
    while (!game.now.completePanel->isShown()) {
        if (auto runner = game.first<RunEgg>(); runner && runner->face->isShown() && !runner->isCaught) {
            game.drag(runner, game.now.basket->position() + Vec2{0, 2.4f});
            game.wait(0.6f);  // it falls in
        } else if (auto egg = game.first<Egg>(); egg && !egg->isCaught)
            game.tap(Vec2{egg->position().x, -2});
        else
            game.wait(0.1f);
    }
    game.wait(4);
    EXPECT_GE(game.now.points, 70);
    EXPECT_EQ(game.now.laid, 100);
    EXPECT_TRUE(game.now.allStar.at(2)->isShown());
    EXPECT_EQ(game.now.result->text, std::to_string(game.now.points));
}

TEST(EggCollect, EachEggThatFallsIntoTheBasketCounts) {
    Hunt game;
    while (game.now.laid < 30 || game.first<Egg>()) {
        for (auto& egg : game.all<Egg>())
            if (!egg->isCaught) game.tap(Vec2{egg->position().x, -2});
        game.wait(0.1f);
    }
    EXPECT_EQ(game.now.points, game.now.laid);
}

/// They run to and fro behind it all the time.
TEST(EggCollect, ABasketBeforeARunnerIsTheOneThatIsTaken) {
    Hunt game;
    Vec2 place = game.now.basket->position() + Vec2{0, 0.6f};
    auto runner = copyAt(game.now.eggTemplate->runEgg, place);
    game.press(place);
    game.moveTo(Vec2{3, place.y});
    game.wait(0.5f);
    EXPECT_NEAR(game.now.basket->position().x, 3, 0.1f);
    EXPECT_LT(runner->position().x, 1);
}

TEST(EggCollect, WhoCatchesNothingHasAStarAllTheSame) {
    Hunt game;
    game.now.basket->goTo(-99);
    game.waitFor([&] { return game.now.allStar.at(0)->isShown(); }, 200);
    game.wait(2);
    EXPECT_FALSE(game.now.allStar.at(1)->isShown());
}

TEST(EggCollect, BehindThePanelOfGamesTheHensWait) {
    Hunt game;
    game.wait(6);
    int laid = game.now.laid;
    game.tap(findObject("GamesButton"));
    game.wait(5);
    EXPECT_EQ(game.now.laid, laid);
    game.now.gamesPanel->hide();
    game.wait(4);
    EXPECT_GT(game.now.laid, laid);
}

TEST(EggCollect, AnyChildCanPlayIt) { childPlays("EggCollect", 300); }

}  // namespace egg_collect
