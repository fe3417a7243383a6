#include "games/matching/balloon_feeding/balloon_feeding.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace balloon_feeding {

Ref<HotAirBalloon> balloonFor(Play& game, Ref<FoodGroup> foods, bool fits = true) {
    for (auto& balloon : game.all<HotAirBalloon>())
        if ((balloon->starsLit == static_cast<int>(foods->object().children().size())) == fits) return balloon;
    return nullptr;
}

TEST(BalloonFeeding, PlaysToItsReward) {
    Play game("BalloonFeeding");
    auto& sky = *game.first<BalloonFeedingGame>();
    for (int round = 1; round <= 4; round++) {
        game.waitFor([&] { return game.all<FoodGroup>().size() == 2 && game.all<FoodGroup>()[1]->get<Box>()->isOn(); });
        EXPECT_NE(sky.balloons[0]->starsLit, sky.balloons[1]->starsLit);
        auto foods = game.first<FoodGroup>();
        if (round == 1) {
            Vec2 home = foods->position();
            game.tap(foods);  // an impatient tap
            game.wait(1);
            Vec2 wrong = balloonFor(game, foods, false)->position(), right = balloonFor(game, foods)->position();
            game.drag(foods, wrong + Vec2{std::copysign(2.1f, right.x - wrong.x), 0});  // at its edge, so close to the right one
            game.waitFor([&] { return !foods->isMoving && distance(foods->position(), home) < 0.001f; }, 3);
            EXPECT_EQ(sky.dropCount, 0) << "too much or too little food goes back to its cloud";
        }
        for (int i = 1; i <= 2; i++) {
            auto next = game.first<FoodGroup>();
            game.drag(next, balloonFor(game, next)->position());
            game.waitFor([&] { return !next; }, 2);
            EXPECT_EQ(sky.roundCount * 2 + sky.dropCount, (round - 1) * 2 + i);
        }
    }
    game.waitFor("MiniGame");
}

TEST(BalloonFeeding, AnyChildCanPlayIt) { childPlays("BalloonFeeding", 600); }

}  // namespace balloon_feeding
