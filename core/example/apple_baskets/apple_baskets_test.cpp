#include "core/example/apple_baskets/apple_baskets.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/play.h"

namespace apple_baskets {

void sortApples(Play& game) {
    game.waitFor([&] { return game.first<Apple>() != nullptr; });
    while (auto apple = game.first<Apple>()) {
        auto baskets = game.all<Basket>();
        game.drag(apple, *std::ranges::find(baskets, apple->colour, [](auto& basket) { return basket->colour; }));
        game.waitFor([&] { return !apple; });
    }
}

TEST(AppleBaskets, PlaysToItsReward) {
    Play game("AppleBaskets");
    sortApples(game);
    touchAll(game);    // the tree
    steerToAll(game);  // the basket, to all that falls
    sortApples(game);
    touchAll(game);  // the baskets
    touchAll(game);  // the worm
    for (int bite = 0; bite < 2; bite++) {
        game.wait(bite == 0 ? 2.5f : 0.5f);
        game.tap(game.first<SharedCake>());
    }
    touchAll(game);  // what is left of the cake
    game.waitFor("MiniGame");
}

}  // namespace apple_baskets
