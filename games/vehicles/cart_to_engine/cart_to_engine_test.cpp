#include "games/vehicles/cart_to_engine/cart_to_engine.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"
#include "engine/test_sight.h"

namespace cart_to_engine {

struct CartToEngine : testing::Test {
    Play game{"CartToEngine"};
    CartToEngineGame& station = *game.first<CartToEngineGame>();

    auto& carts() { return station.carts; }
    Ref<TrainPart> place(int i) { return station.train->places.at(i); }
    void waitForCarts() {
        game.waitFor([&] { return station.rail->position().x == 0 && carts().at(0)->get<Box>()->isOn(); }, 15);
    }
    std::vector<Ref<Cart>> matching() {
        std::vector<Ref<Cart>> all;
        for (auto& cart : carts())
            if (place(0)->isPaintedLike(*cart)) all.push_back(cart);
        return all;
    }
    Ref<Cart> other() {
        return *std::ranges::find_if(carts(), [&](auto& cart) { return !place(0)->isPaintedLike(*cart); });
    }
};

TEST_F(CartToEngine, PlaysToItsReward) {
    game.wait(3);
    game.tap(carts().at(1)->position());  // an impatient child
    for (int engine = 0; engine < 3; engine++)
        for (int i = 0; i < 2; i++) {
            waitForCarts();
            ASSERT_EQ(matching().size(), 1u);
            for (auto& cart : carts())  // first the colour decides, then the pattern
                EXPECT_TRUE(i == 0 ? cart->pattern->picture == place(0)->pattern->picture
                                   : cart->body->colour == place(0)->body->colour);
            auto cart = matching()[0];
            game.drag(cart, place(engine == 1 ? 1 - i : i));  // either place may be the first
            EXPECT_EQ(cart->object().parent(), Ref<Object>(station.train));
            EXPECT_TRUE(GameManager::instance->worldLock);
        }
    game.waitFor("MiniGame");
}

TEST_F(CartToEngine, ACartThatLooksDifferentRollsBack) {
    waitForCarts();
    EXPECT_TRUE(station.hand->object().isActive());
    auto goesHome = [&](Ref<Cart> cart, const Play::Target& to) {
        Vec2 home = cart->position();
        game.drag(cart, to);
        EXPECT_FALSE(carts().at(0)->get<Box>()->isOn()) << "one after the other";
        game.waitFor([&] { return cart->position() == home && carts().at(0)->get<Box>()->isOn(); }, 3);
        EXPECT_TRUE(cart->shadow->isActive());
    };
    goesHome(matching()[0], Vec2{-4, -0.5f});
    EXPECT_TRUE(station.hand->object().isActive()) << "the child has not found the place yet";
    goesHome(other(), place(0));
    EXPECT_FALSE(station.hand->object().isActive());
    EXPECT_EQ(station.dropCount, 0);

    game.drag(matching()[0], place(0));
    waitForCarts();
    goesHome(matching()[0], place(0));
    EXPECT_EQ(station.dropCount, 1) << "that place has its cart";
}

TEST_F(CartToEngine, EveryChildSeesThePatterns) {
    for (size_t i = 0; i < station.bodyColours.size(); i++)
        EXPECT_GT(leastDifference({station.bodyColours[i], station.trimColours.at(i)}), 25) << i;
}

TEST_F(CartToEngine, DrummingFingersLeaveTheCartsOnTheTrack) {
    waitForCarts();
    std::vector<Vec2> track;
    for (auto& cart : carts()) track.push_back(cart->position());
    for (int i = 0; i < 16; i++) {
        game.tap(track[i % 2]);
        game.wait(0.1f);
    }
    game.wait(1);
    for (size_t i = 0; i < track.size(); i++) EXPECT_EQ(carts()[i]->position(), track[i]);
}

TEST_F(CartToEngine, CanBeLeftWithACartInTheHand) {
    waitForCarts();
    game.press(matching()[0]);
    openScene("ShapeClock");
    game.waitFor("ShapeClock");
}

TEST(CartToEngineAtRandom, AnyChildCanPlayIt) { childPlays("CartToEngine", 600); }

}  // namespace cart_to_engine
