#include "core/drag/belonging.h"

#include <gtest/gtest.h>

#include "core/example/apple_baskets/apple_baskets.h"
#include "engine/play.h"

using namespace apple_baskets;

TEST(Belonging, TheHandAndTheFingerAgreeOnThePlace) {
    Play game("AppleBaskets");
    auto next = [&] { return game.first<AppleBasketsGame>()->help->next(); };
    for (size_t left = game.all<Apple>().size(); left > 0; left--) {
        auto move = next();
        auto apple = move.thing->get<Apple>();
        for (auto& basket : game.all<Basket>()) {
            if (move.goal == Ref<Object>(basket)) continue;
            game.drag(apple, basket);
            EXPECT_FALSE(apple->isDropped);
            game.waitFor([&] { return apple->get<Collider>()->isOn(); });
        }
        game.press(apple);
        EXPECT_EQ(next(), move) << "what the child holds is still to be brought there";
        game.moveTo(move.goal);
        game.lift();
        EXPECT_TRUE(apple->isDropped);
        EXPECT_NE(next().thing, move.thing);
    }
}
