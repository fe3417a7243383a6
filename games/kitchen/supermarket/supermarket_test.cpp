#include "games/kitchen/supermarket/supermarket.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace supermarket {

Ref<ShoppingObjectsClick> itemInReach(Play& game, const Picture& wanted, bool isWanted) {
    for (auto& item : game.all<ShoppingObjectsClick>())
        if ((item->get<Sprite>()->picture == wanted) == isWanted && std::abs(item->position().x) < 4 && item->position().y > 0)
            return item;
    return nullptr;
}

TEST(Supermarket, PlaysToItsReward) {
    Play game("Supermarket");
    auto& shop = *game.first<SceneManagerShoppingGame>();
    game.tap(Vec2{0, 0});  // an impatient child
    for (auto& buttons : {shop.animalPlayButtons, shop.cartPlayButtons, shop.selfPlayButtons}) {
        game.waitFor([&] { return buttons[2]->isActive() && !shop.disableTap; });
        game.tap(buttons[1]);
    }
    for (int found = 1; found <= 5; found++) {
        game.waitFor([&] { return shop.shopppingLevel->isActive() && !shop.disableTap && shop.canTap; });
        Picture wanted = shop.selectedShoppingSprite[0];
        game.waitFor([&] { return itemInReach(game, wanted, false) && itemInReach(game, wanted, true); });
        game.tap(itemInReach(game, wanted, false));
        EXPECT_EQ(shop.objectCollectCounter, found - 1) << "only what is wanted goes into the cart";
        game.tap(itemInReach(game, wanted, true));
        EXPECT_EQ(shop.objectCollectCounter, found);
        game.wait(0.6f);
    }
    for (int packed = 1; packed <= 5; packed++) {
        game.waitFor([&] { return shop.BagTapHint->isActive(); });
        EXPECT_EQ(shop.billItemCount, packed);
        EXPECT_EQ(shop.bagObjectsSprite->picture, shop.shoppingObjectsSprite[packed - 1]);
        game.tap(shop.bag);
    }
    game.waitFor("MiniGame");
}

TEST(SupermarketByChance, AnyChildCanPlayIt) { childPlays("Supermarket", 600); }

}  // namespace supermarket
