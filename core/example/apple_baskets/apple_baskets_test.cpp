#include "core/example/apple_baskets/apple_baskets.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace apple_baskets {

TEST(AppleBaskets, PlaysToItsReward) {
    Play game("AppleBaskets");
    while (auto apple = game.first<Apple>()) {
        auto baskets = game.all<Basket>();
        game.drag(apple, *std::ranges::find(baskets, apple->colour, [](auto& basket) { return basket->colour; }));
        game.waitFor([&] { return !apple; });
    }
    game.waitFor("MiniGame");
}

}  // namespace apple_baskets
