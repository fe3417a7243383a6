#include "core/example/apple_baskets/apple_baskets.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "core/motion/move_object.h"
#include "engine/play.h"

namespace apple_baskets {

TEST(AppleBaskets, PlaysToItsReward) {
    Play game("AppleBaskets");
    while (auto apple = game.first<Apple>()) {
        auto baskets = game.all<Basket>();
        game.drag(apple, *std::ranges::find(baskets, apple->colour, [](auto& basket) { return basket->colour; }));
        game.waitFor([&] { return !apple; });
    }
    touchAll(game);  // the baskets
    touchAll(game);  // the worm
    for (int bite = 0; bite < 2; bite++) {
        game.wait(bite == 0 ? 2.5f : 0.5f);
        game.tap(game.first<SharedCake>());
    }
    touchAll(game);  // what is left of the cake
    game.waitFor("MiniGame");
}

TEST(AppleBaskets, AFruitComesBackToItsPlaceInARowThatMoves) {
    Play game("AppleBaskets");
    game.first<AppleBaskets>()->rounds[1]->show();
    game.wait(1.5f);
    auto row = game.first<MoveObject>();
    auto fruit = row->object().getBelow<Apple>();
    Vec2 place = fruit->object().localPosition();
    game.tap(fruit);
    game.wait(1.5f);
    EXPECT_LT(distance(fruit->object().localPosition(), place), 0.01f);
    EXPECT_TRUE(fruit->get<Collider>()->isOn());
}

}  // namespace apple_baskets
