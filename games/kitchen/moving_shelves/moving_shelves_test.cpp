#include "games/kitchen/moving_shelves/moving_shelves.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"
#include "engine/touch.h"

namespace moving_shelves {

using Food = ShelfFood;

struct Shelves : Play {
    MovingShelvesGame& shop = *MovingShelvesGame::instance;
    Shelves() : Play("MovingShelves") {}

    void waitForThought() {
        waitFor([&] { return shop.wanted >= 0; }, 10);
    }
    Ref<Food> nextFood(bool wanted) {
        Ref<Food> found;
        waitFor([&] {
            for (auto& food : all<Food>())
                if (food->position().x > 1.2f && food->position().x < 5 && food->get<Box>()->isOn() &&
                    (food->foodIndex == shop.wanted) == wanted)
                    found = food;
            return bool(found);
        });
        return found;
    }
};

TEST(MovingShelves, PlaysToItsReward) {
    Shelves game;
    auto& shop = game.shop;
    game.wait(4.5f);
    game.tap(shop.monkey);  // an impatient child tickles the monkey
    EXPECT_EQ(shop.monkeyFigure->state(), "wave");

    game.waitForThought();
    auto wrong = game.nextFood(false);
    game.drag(wrong, shop.monkey);
    EXPECT_EQ(shop.monkeyFigure->state(), "wrong");
    game.waitFor([&] { return !wrong; }, 4);
    EXPECT_EQ(shop.foodCount, 0);

    for (int found = 1; found <= shop.enough; found++) {
        game.waitForThought();
        auto food = game.nextFood(true);
        game.drag(food, found == 2 ? shop.thoughtFood->position() : shop.monkey->position());
        EXPECT_EQ(shop.foodCount, found);
        if (found > 1) continue;
        game.drag(game.nextFood(false), shop.monkey);
        EXPECT_EQ(shop.foodCount, found) << "it thinks of nothing yet";
    }
    EXPECT_TRUE(GameManager::instance->worldLock);
    game.waitFor("MiniGame", 8);
}

TEST(MovingShelves, TheHandComesBackToAChildThatStandsStill) {
    Shelves game;
    game.waitForThought();
    game.drag(game.nextFood(true), game.shop.monkey);
    EXPECT_FALSE(game.shop.hand->object().isShown());
    input::fingerDown(1, {700, 50});  // a wrist that rests
    game.wait(4);
    EXPECT_FALSE(game.shop.hand->object().isShown());
    game.waitFor([&] { return game.shop.hand->object().isShown(); }, 10);
    EXPECT_EQ(game.shop.hand->thing->get<ShelfFood>()->foodIndex, game.shop.wanted);
}

TEST(MovingShelves, TappedFoodLiesInNobodysWay) {
    Shelves game;
    game.waitForThought();
    for (int i = 0; i < 6; i++) {
        game.press(game.nextFood(i % 2));
        game.wait(0.5f);
        game.lift();
    }
    game.wait(1);
    auto foods = game.all<Food>();
    for (auto& one : foods)
        for (auto& other : foods) {
            Vec2 apart = one->position() - other->position();
            EXPECT_FALSE(one != other && apart.y == 0 && std::abs(apart.x) < 1.9f);
        }
}

TEST(MovingShelves, FoodThatWasHeldForLongFalls) {
    Shelves game;
    game.waitForThought();
    auto food = game.nextFood(true);
    game.press(food);
    game.wait(3);
    game.lift();
    EXPECT_EQ(game.shop.monkeyFigure->state(), "wrong");
    game.waitFor([&] { return !food; }, 3);
    EXPECT_EQ(game.shop.foodCount, 0);
}

TEST(MovingShelves, FoodRidesOnWhenTheAppIsPutAwayMeanwhile) {
    Shelves game;
    game.waitForThought();
    auto food = game.nextFood(false);
    float shelf = food->position().y;
    game.press(food);
    game.moveTo(game.shop.monkey);
    game::pause(true);
    game::pause(false);
    game.wait(0.5f);
    EXPECT_NE(game.shop.monkeyFigure->state(), "wrong") << "nobody has offered it";
    ASSERT_TRUE(food);
    EXPECT_NEAR(food->position().y, shelf, 0.01f);
}

TEST(MovingShelves, AnyChildCanPlayIt) { childPlays("MovingShelves", 600); }

}  // namespace moving_shelves
