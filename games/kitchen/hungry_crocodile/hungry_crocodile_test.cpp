#include "games/kitchen/hungry_crocodile/hungry_crocodile.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace hungry_crocodile {

/// Waits for a bat whose food would fall into the mouth, or far beside the crocodile.
Ref<FoodBat> nextBat(Play& game, bool isAbove = true) {
    auto& manager = *HungryCrocodileGame::instance;
    Ref<FoodBat> found;
    game.waitFor([&] {
        for (auto& bat : game.all<FoodBat>()) {
            float x = bat->position().x, away = std::abs(x - manager.crocodile->position().x);
            if (bat->get<Collider>()->isOn() && x > -4 && x < 6 && (isAbove ? away < 1 : away > 5.5f)) found = bat;
        }
        return found && !manager.isBusyEating;
    });
    return found;
}

TEST(HungryCrocodile, PlaysToItsReward) {
    Play game("HungryCrocodile");
    auto& manager = *game.first<HungryCrocodileGame>();
    game.waitFor([&] { return manager.hintArrow->isShown(); }, 10);

    game.tap(manager.hintArrow->position());
    EXPECT_FALSE(manager.hintArrow->isShown()) << "it points at a bat";
    game.tap(nextBat(game, false));
    game.wait(3);
    EXPECT_EQ(manager.eatCount, 0) << "food that misses sinks";

    while (manager.eatCount < 20) {
        game.tap(nextBat(game));
        game.wait(1.5f);
    }
    game.waitFor("MiniGame", 30);
}

/// Lets a piece of food fall from above the crocodile's mouth, or beside it.
Ref<CrocodileFood> letFall(Ref<Object> food, float beside = 0) {
    auto one = copyAt(food, HungryCrocodileGame::instance->crocodile->position() + Vec2{beside, 5})->get<CrocodileFood>();
    one->fall();
    return one;
}

TEST(HungryCrocodile, EatsOneSpecialFoodAtATime) {
    Play game("HungryCrocodile");
    auto& manager = *game.first<HungryCrocodileGame>();
    game.wait(6);
    int eaten = 0;
    for (auto& food : manager.specialFoods) {
        letFall(food);
        game.waitFor([&] { return manager.isBusyEating; }, 2);
        EXPECT_EQ(manager.eatCount, ++eaten);
        auto tooEarly = letFall(manager.foodItem);
        game.waitFor([&] { return !tooEarly; }, 6);
        EXPECT_EQ(manager.eatCount, eaten) << food->name;
        game.waitFor([&] { return !manager.isBusyEating; }, 6);
    }
    letFall(manager.foodItem);
    game.wait(0.2f);
    letFall(manager.foodItem);
    game.wait(1.5f);
    EXPECT_EQ(manager.eatCount, eaten + 2) << "it eats plain food as fast as it comes";
}

TEST(HungryCrocodile, FoodBouncesOffItsBack) {
    Play game("HungryCrocodile");
    auto& manager = *game.first<HungryCrocodileGame>();
    game.wait(6);
    auto food = letFall(manager.foodItem, 3.3f);  // it swims to the left, its back on the right
    game.waitFor([&] { return manager.crocodile->animator->state() == "hit"; }, 2);
    EXPECT_GT(food->get<Body>()->speed.y, 1);
    EXPECT_EQ(manager.eatCount, 0);

    auto isHappy = [&] { return manager.crocodile->animator->state() == "happy"; };
    manager.eatCount = 19;
    letFall(manager.foodItem);
    game.waitFor(isHappy, 6);
    letFall(manager.foodItem, 3.3f);
    game.wait(1.5f);
    EXPECT_TRUE(isHappy()) << "nothing that still falls ends its joy";
}

TEST(HungryCrocodile, AnyChildCanPlayIt) { childPlays("HungryCrocodile", 600); }

}  // namespace hungry_crocodile
