#include "games/learning/boat_counting/boat_counting.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace boat_counting {

TEST(BoatCounting, PlaysToItsReward) {
    Play game("BoatCounting");
    auto& sea = *game.first<BoatCountingGame>();
    auto cloudWith = [&](bool isRightNumber) {
        for (auto& cloud : game.all<FoodCloud>())
            if ((cloud->count() == sea.animalCount) == isRightNumber) return cloud;
        return Ref<FoodCloud>();
    };
    game.tap(Vec2{0, -1});  // an impatient child taps the empty sea
    int before = 0;
    for (int round = 1; round <= 5; round++) {
        game.waitFor([&] { return sea.roundCount == round && sea.cloudRow->position().y < 7.4f; });
        for (auto& one : sea.fleet) EXPECT_FALSE(motion::isAnyRunning(one)) << "first all are there and counted";
        game.waitFor([&] { return game.first<FoodCloud>()->position().y < 3.6f; });
        EXPECT_NE(sea.animalCount, before);
        EXPECT_EQ(static_cast<int>(sea.fleet.size()), sea.animalCount);
        before = sea.animalCount;
        if (round == 1) {
            game.tap(cloudWith(false));
            game.wait(1);
            for (auto& one : sea.crew) EXPECT_TRUE(one->hand->children().empty()) << "too much or too little feeds nobody";
        }
        auto fed = sea.crew;
        game.tap(cloudWith(true));
        game.waitFor([&] { return std::ranges::all_of(fed, [](auto& one) { return one->hand->children().size() == 1; }); }, 4);
        game.wait(0.9f);
        for (auto& one : fed) EXPECT_LT(distance(one->hand->child(0)->position(), one->hand->position()), 0.01f);
    }
    game.waitFor("MiniGame");
}

TEST(BoatCounting, AnyChildCanPlayIt) { childPlays("BoatCounting", 600); }

}  // namespace boat_counting
