/*
 * Plays the cake baking scene with simulated fingers, from the first ingredient to the reward. The
 * helpers of the fixture wait for a state that the kitchen reaches by itself and then do one
 * stage, so they have to run in the order pourAll, fillOvens, bake. The long test adds two
 * mistakes on the way, a wrong bowl and a topping beside the cakes, and goes on from there. The
 * last test hands the same scene to childPlays.
 */
#include "games/kitchen/cake_baking/cake_baking.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace cake_baking {

struct CakeBaking : testing::Test {
    Play game{"CakeBaking"};
    CakeBakingGame& kitchen = *game.first<CakeBakingGame>();

    bool isHome(Ref<Drag> thing) { return !thing->isMoving && distance(thing->position(), thing->homePlace) < 0.001f; }

    void pourAll() {
        for (int step = 0; step < 8; step++) {
            // Both must hold: the count alone could still be met by the things of the step before.
            game.waitFor([&] { return kitchen.step == step && game.all<Ingredient>().size() == 3; });
            // Asks anew after each drop, so the loop ends only when no ingredient is left.
            while (auto item = game.first<Ingredient>()) {
                game.drag(item, item->ownPlace());
                game.wait(0.1f);
            }
        }
    }
    void fillOvens() {
        game.waitFor([&] { return kitchen.ovens.size() == 3 && kitchen.ovens[0]->get<Box>()->isOn(); });
        for (auto& bowl : game.all<FullBowl>()) game.drag(bowl, bowl->ownPlace());
        game.waitFor([&] { return kitchen.bowlsInOvens == 3; });
    }
    void tapOvens() {
        for (auto& oven : kitchen.ovens) {
            game.waitFor([&] { return oven->get<Box>()->isOn(); });
            game.tap(oven);
        }
    }
    void bake() {
        for (int round = 0; round < 3; round++) tapOvens();  // on, off, open
        game.waitFor([&] { return kitchen.toppingPanel->isActive(); });
    }
};

TEST_F(CakeBaking, PlaysToItsReward) {
    game.waitFor([&] { return game.all<Ingredient>().size() == 3; });
    auto flour = game.first<Ingredient>();
    // The wrong bowl depends on which one the flour belongs to: if that is bowl 0 it goes to bowl
    // 1, otherwise to bowl 0.
    bool isForFirst = flour->ownPlace() == kitchen.bowls[0]->objectPointer();
    game.drag(flour, kitchen.bowls[isForFirst ? 1 : 0]);
    game.waitFor([&] { return flour->isMoving; }, 1);
    game.waitFor([&] { return isHome(flour); }, 3);
    EXPECT_EQ(kitchen.dropCount, 0) << "each bowl takes only what has its size";
    pourAll();
    fillOvens();
    bake();

    auto cake = kitchen.bakedCakes[0];
    auto icon = game.first<ToppingMaker>();
    game.drag(icon, Vec2{-1.85f, 0});
    EXPECT_FALSE(game.first<CakeTopping>()->isDropped) << "what misses the cakes falls";
    game.wait(2);
    EXPECT_FALSE(game.first<CakeTopping>());
    game.drag(icon, cake->child("Top"));
    auto topping = game.first<CakeTopping>();
    // The offset from the cake is taken before the cake moves, and must be the same when the cake
    // is held elsewhere.
    Vec2 spot = topping->position() - cake->position();
    EXPECT_TRUE(topping->isDropped);

    game.tap(kitchen.tickButton->child(0));
    game.waitFor([&] { return cake->get<Box>()->isOn(); });
    game.press(cake->get<Cake>());
    game.moveTo(Vec2{0, 0});
    EXPECT_LT(distance(topping->position() - cake->position(), spot), 0.01f) << "toppings go where their cake goes";
    game.lift();
    game.waitFor([&] { return isHome(cake->get<Drag>()); }, 3);
    for (auto& one : game.all<Cake>()) {
        game.drag(one, one->ownPlace());
        game.wait(0.3f);
    }
    game.waitFor("MiniGame");
}

TEST(CakeBakingByChance, AnyChildCanPlayIt) { childPlays("CakeBaking", 600); }

}  // namespace cake_baking
