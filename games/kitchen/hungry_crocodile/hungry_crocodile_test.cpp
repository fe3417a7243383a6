#include "games/kitchen/hungry_crocodile/hungry_crocodile.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace hungry_crocodile {

/// Waits for a bat whose food would fall into the mouth, or far beside the crocodile.
Ref<HungryCrocBat> nextBat(Play& game, bool isAbove = true) {
    auto& manager = *HungryCrocodileManager::instance;
    Ref<HungryCrocBat> found;
    game.waitFor([&] {
        for (auto& bat : game.all<HungryCrocBat>()) {
            float x = bat->position().x, away = std::abs(x - manager.crocodile->position().x);
            if (bat->batCollider->isOn() && x > -7 && x < 7 && (isAbove ? away < 1 : away > 4.5f)) found = bat;
        }
        return found && !manager.isEatingAniOn;
    });
    return found;
}

/// Whatever food is nearest to the mouth, on a bat or in the ice.
Ref<Object> nearestFood(Play& game) {
    Ref<Object> found;
    float x = HungryCrocodileManager::instance->crocodile->position().x;
    auto look = [&](const Ref<Object>& one) {
        bool isInReach = std::abs(one->position().x) < 6;
        if (isInReach && (!found || std::abs(one->position().x - x) < std::abs(found->position().x - x))) found = one;
    };
    for (auto& bat : game.all<HungryCrocBat>())
        if (bat->batCollider->isOn()) look(bat);
    for (auto& ice : game.all<IceBlock>()) look(ice);
    return found;
}

/// One that has come into view.
Ref<HungryCrocBat> anyBat(Play& game) {
    Ref<HungryCrocBat> found;
    game.waitFor([&] {
        for (auto& bat : game.all<HungryCrocBat>())
            if (bat->batCollider->isOn() && bat->position().x > -5 && bat->position().x < 1) found = bat;
        return found && !HungryCrocodileManager::instance->isEatingAniOn;
    });
    return found;
}

/// As often as it takes.
void tapUntilItLetsGo(Play& game, Ref<HungryCrocBat> bat) {
    while (bat && bat->grip > 0) {
        game.tap(bat);
        game.wait(0.3f);
    }
}

TEST(HungryCrocodile, PlaysToItsReward) {
    Play game("HungryCrocodile");
    auto& manager = *game.first<HungryCrocodileManager>();
    game.waitFor([&] { return manager.hintArrow->isShown(); }, 10);

    game.tap(nextBat(game, false));
    EXPECT_FALSE(manager.hintArrow->isShown());
    game.waitFor([&] { return manager.eatCount > 0; }, 4);  // it hurries there

    while (manager.eatCount < 15) {  // led by a finger, it frightens bats and cracks ice
        game.press(manager.crocodile->position() + Vec2{0, 2});
        for (int meals = 0; meals < 3 && manager.eatCount < 15; meals++) {
            auto food = nearestFood(game);
            for (int i = 0; i < 12 && food && (!food->get<HungryCrocBat>() || food->get<HungryCrocBat>()->batCollider->isOn());
                 i++) {
                if (manager.crocodile->ice) break;
                game.moveTo(Vec2{std::clamp(food->position().x, -6.f, 6.f), food->position().y});
                game.wait(0.1f);
            }
            game.wait(1);
            if (manager.crocodile->ice) break;
        }
        game.lift();
        while (manager.crocodile->ice) {
            game.tap(manager.crocodile->ice->position());
            game.wait(0.6f);
        }
    }
    while (manager.eatCount < 20) {
        tapUntilItLetsGo(game, anyBat(game));
        game.wait(1.2f);
    }
    game.waitFor([&] { return manager.belly->isOn(); }, 8);
    for (int burp = 0; burp < 3; burp++) {
        game.tap(manager.belly);
        game.wait(0.7f);
    }
    game.waitFor("MiniGame", 30);
}

/// Lets a piece of food fall from above the crocodile's mouth, or beside it.
Ref<HungryCrocFoodItem> letFall(Ref<Object> food, float beside = 0) {
    auto one = copyAt(food, HungryCrocodileManager::instance->crocodile->position() + Vec2{beside, 5})->get<HungryCrocFoodItem>();
    one->fall();
    return one;
}

TEST(HungryCrocodile, EatsOneSpecialFoodAtATime) {
    Play game("HungryCrocodile");
    auto& manager = *game.first<HungryCrocodileManager>();
    game.wait(6);
    int eaten = 0;
    for (auto& food : manager.specialFoodItems) {
        letFall(food);
        game.waitFor([&] { return manager.isEatingAniOn; }, 2);
        EXPECT_EQ(manager.eatCount, ++eaten);
        auto tooEarly = letFall(manager.foodItem);
        game.waitFor([&] { return !tooEarly; }, 6);
        EXPECT_EQ(manager.eatCount, eaten) << food->name;
        game.waitFor([&] { return !manager.isEatingAniOn; }, 6);
    }
    letFall(manager.foodItem);
    game.wait(0.2f);
    letFall(manager.foodItem);
    game.wait(1.5f);
    EXPECT_EQ(manager.eatCount, eaten + 2) << "it eats plain food as fast as it comes";
}

TEST(HungryCrocodile, ComesToTheFingerAndSwimsOnByItself) {
    Play game("HungryCrocodile");
    auto& crocodile = *game.first<HungryCrocodileManager>()->crocodile;
    game.wait(4);
    for (float x : {4.f, -3.f}) {
        game.press(Vec2{x, -3});
        game.wait(1.3f);
        EXPECT_NEAR(crocodile.position().x, x, 0.1f);
        game.lift();
    }
    game.wait(1.5f);
    EXPECT_GT(std::abs(crocodile.position().x + 3), 0.5f);
}

TEST(HungryCrocodile, LeapsForAFingerInTheSky) {
    Play game("HungryCrocodile");
    auto& crocodile = *game.first<HungryCrocodileManager>()->crocodile;
    game.wait(2);
    float water = crocodile.position().y, highest = water;
    game.press(Vec2{0, 2});
    for (int i = 0; i < 20; i++) {
        game.wait(0.1f);
        highest = std::max(highest, crocodile.position().y);
    }
    game.lift();
    EXPECT_GT(highest, water + 2);
    game.wait(2);
    EXPECT_EQ(crocodile.position().y, water) << "and dives in again";
}

/// High above the water, where the finger stays.
void leap(Play& game) {
    auto& crocodile = *HungryCrocodileManager::instance->crocodile;
    game.press(Vec2{crocodile.position().x, 2});
    game.waitFor([&] { return crocodile.isLeaping() && crocodile.position().y > -4; }, 3);
}

TEST(HungryCrocodile, WhatItCatchesInALeapIsNotDisturbedByWhatComesLater) {
    Play game("HungryCrocodile");
    auto& manager = *game.first<HungryCrocodileManager>();
    game.wait(2);
    auto catchOne = [&](Ref<Object> food) {
        copyAt(food, manager.crocodile->position() + Vec2{0, 5})->get<HungryCrocFoodItem>()->caught();
    };
    catchOne(manager.foodItem);  // flies for longer
    leap(game);
    catchOne(manager.specialFoodItems[0]);
    game.lift();
    EXPECT_TRUE(manager.isEatingAniOn);
    game.waitFor([&] { return !manager.isEatingAniOn; }, 8);
}

TEST(HungryCrocodile, FallsBackIntoTheWaterWithTheCake) {
    Play game("HungryCrocodile");
    auto& manager = *game.first<HungryCrocodileManager>();
    game.wait(2);
    float water = manager.crocodile->position().y;
    leap(game);
    manager.eatCount = 20;
    manager.fillBarControl();
    game.lift();
    game.wait(1);
    EXPECT_EQ(manager.crocodile->position().y, water);
}

TEST(HungryCrocodile, CracksIceAtEachTouch) {
    Play game("HungryCrocodile");
    auto& manager = *game.first<HungryCrocodileManager>();
    game.wait(4);
    manager.eatCount = 10;
    for (int lands = 0; lands < 2; lands++) manager.fillBarControl();
    auto& ice = manager.crocodile->ice;
    game.waitFor([&] { return bool(ice); }, 20);
    for (int eaten = 11; eaten <= 13; eaten++) {
        ASSERT_TRUE(ice);
        game.tap(ice->position());
        EXPECT_EQ(manager.eatCount, eaten);
        game.wait(0.3f);
    }
    EXPECT_FALSE(ice);
}

TEST(HungryCrocodile, FoodBouncesOffItsBack) {
    Play game("HungryCrocodile");
    auto& manager = *game.first<HungryCrocodileManager>();
    game.wait(6);
    auto food = letFall(manager.foodItem, 3.3f);  // it swims to the left, its back on the right
    game.waitFor([&] { return manager.crocodile->crocodileAnimator->state() == "hit"; }, 2);
    EXPECT_GT(food->foodBody->speed.y, 1);
    EXPECT_EQ(manager.eatCount, 0);
}

TEST(HungryCrocodile, AnyChildCanPlayIt) { childPlays("HungryCrocodile", 600); }

}  // namespace hungry_crocodile
