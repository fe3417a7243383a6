#include "games/kitchen/supermarket/supermarket.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace supermarket {

Ref<StandPlace> itemInReach(Play& game, bool isWanted) {
    auto& shop = *game.first<SupermarketGame>();
    for (auto& item : game.all<StandPlace>())
        if (shop.isWanted(*item) == isWanted && item->position().x > 0 && item->position().x < 5) return item;
    return nullptr;
}

TEST(Supermarket, PlaysToItsReward) {
    Play game("Supermarket");
    auto& shop = *game.first<SupermarketGame>();
    game.tap(Vec2{0, 0});  // an impatient child
    for (int choice = 0; choice < 3; choice++) {
        game.waitFor([&] { return shop.awaited() != nullptr; });
        game.tap(shop.awaited());
        EXPECT_EQ(shop.choicesMade, choice + 1);
        game.tap(shop.awaited() ? Vec2{0, 0} : Vec2{0, -3});  // one choice is enough
        EXPECT_EQ(shop.choicesMade, choice + 1);
    }
    for (int found = 1; found <= 5; found++) {
        game.waitFor(
            [&] { return shop.aisle->isActive() && !shop.isBusy && shop.isCartFree && itemInReach(game, false) != nullptr; });
        game.tap(itemInReach(game, false));
        EXPECT_EQ(shop.foundCount, found - 1) << "only what is wanted goes into the cart";
        game.waitFor([&] { return itemInReach(game, true) != nullptr; }, 8);
        auto wanted = itemInReach(game, true);
        EXPECT_EQ(shop.wish->child("Item")->get<Sprite>()->picture, wanted->get<Sprite>()->picture);
        game.tap(wanted);
        EXPECT_EQ(shop.foundCount, found);
        game.wait(0.6f);
    }
    for (int billed = 1; billed <= 5; billed++) {
        game.waitFor([&] { return shop.awaited() == shop.bag; });
        EXPECT_EQ(shop.scannedCount, billed);
        EXPECT_EQ(shop.bag->child(1)->get<Sprite>()->picture, shop.wishes[billed - 1]) << "in the order of the wishes";
        game.tap(shop.bag);
    }
    game.waitFor("MiniGame");
}

TEST(Supermarket, TheAisleGoesByWithoutEnd) {
    Play game("Supermarket");
    auto& shop = *game.first<SupermarketGame>();
    auto choose = [&](Ref<Object> thing) {
        game.waitFor([&] { return shop.awaited() != nullptr; });
        game.tap(thing);
    };
    choose(shop.animals[2]);
    game.wait(1);
    game.tap(shop.animals[2]);
    EXPECT_EQ(shop.animals[2]->animator->state(), "walk") << "in a giggle it would slide to the carts";
    choose(shop.carts[2]);
    game.waitFor([&] { return shop.canPushStands; });
    float arrived = shop.walked;
    game.drag(shop.stands[2], Vec2{-3, 0});
    EXPECT_FLOAT_EQ(shop.walked, arrived + 4) << "the stands can be pushed aside, but not out of sight";
    EXPECT_EQ(shop.choicesMade, 2) << "which chooses none";
    choose(shop.stands[1]);
    game.waitFor([&] { return shop.aisle->isActive() && shop.help->isShown(); });
    float walked = shop.walked;
    game.wait(1);
    EXPECT_GT(shop.walked, walked + 2) << "it waits for nobody, also while the hand points";
    game.tap(shop.awaited());
    EXPECT_EQ(shop.foundCount, 1);
}

TEST(SupermarketByChance, AnyChildCanPlayIt) { childPlays("Supermarket", 600); }

}  // namespace supermarket
