#include "core/example/apple_baskets/apple_baskets.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace apple_baskets {

TEST(AppleBaskets, PlaysToItsReward) {
    Play game("AppleBaskets");
    while (auto apple = game.first<Apple>()) {
        for (auto& basket : game.all<Basket>())
            if (basket->colour == apple->colour) game.drag(apple, basket);
        game.waitFor([&] { return !apple; });
    }
    game.waitFor("MiniGame");
}

}  // namespace apple_baskets
