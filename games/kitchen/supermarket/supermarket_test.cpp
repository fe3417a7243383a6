#include "games/kitchen/supermarket/supermarket.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"

namespace supermarket {

TEST(Supermarket, PlaysToItsReward) {
    Play game("Supermarket");
    auto& shop = *game.first<SceneManagerShoppingGame>();
    for (int choice = 0; choice < 3; choice++) {
        game.waitFor([&] { return shop.awaited() != nullptr; });
        game.tap(shop.awaited());
        EXPECT_EQ(shop.tapCount, choice + 1);
        game.tap(shop.awaited() ? Vec2{0, 0} : Vec2{0, -3});  // one choice is enough
        EXPECT_EQ(shop.tapCount, choice + 1);
    }
    auto placesOnStand = [&] {
        std::vector<Vec2> all;
        for (auto& place : shop.aisle[0]->places()) all.push_back(place->object().localPosition());
        return all;
    };
    auto furnished = placesOnStand();
    for (int found = 1; found <= 5; found++) {
        if (found > 1) {
            game.waitFor([&] { return shop.isPushWanted; });
            game.wait(0.4f);
            EXPECT_EQ(shop.selectedAnimal->cart->get<Animator>()->state(), "invite") << "until it is touched";
            float before = shop.walked;
            game.drag(shop.selectedAnimal->cart, Vec2{5, -3});
            game.wait(0.5f);
            EXPECT_GT(shop.walked, before) << "the child pushes the cart on";
        }
        game.waitFor([&] { return shop.wanted() != nullptr; });
        auto wanted = shop.wanted();
        for (auto& other : wanted->object().parent()->allBelow<StandPlace>())
            if (!shop.isWanted(*other)) {
                game.tap(other);
                break;
            }
        EXPECT_EQ(shop.objectCollectCounter, found - 1) << "only what is wanted goes into the cart";
        if (found == 5) {
            EXPECT_EQ(placesOnStand(), furnished) << "the huge one has its place, whatever hopped about before";
        }
        game.wait(found == 3 ? 2.2f : 0.5f);  // it hops about
        Vec2 place = wanted->get<Collider>()->bounds().middle();
        if (found % 2)
            game.tap(wanted);
        else
            game.drag(wanted, shop.selectedAnimal->cart);
        game.tap(place);  // and only once
        EXPECT_EQ(shop.objectCollectCounter, found);
    }
    game.waitFor([&] { return shop.isCartWaiting; });
    game.tap(shop.selectedAnimal->cart);
    game.waitFor([&] { return shop.onBelt.size() == 5; });
    for (size_t i = 0; i < 5; i++)
        EXPECT_EQ(shop.onBelt[i]->get<Sprite>()->picture, shop.shoppingObjectsSprite[i]) << "in the order of the wishes";
    game.press(shop.onBelt.front());
    game.moveTo(shop.onBelt.back());  // one sweep is enough
    game.lift();
    EXPECT_EQ(shop.billItemCount, 5);
    touchAll(game);  // the till
    handOut(game);
    touchAll(game);
    game.waitFor("MiniGame");
}

TEST(Supermarket, TheStandsCanBePushedAsideButNotOutOfSight) {
    Play game("Supermarket");
    auto& shop = *game.first<SceneManagerShoppingGame>();
    auto choose = [&](Ref<Object> thing) {
        game.waitFor([&] { return shop.awaited() != nullptr; });
        game.tap(thing);
    };
    choose(shop.animals[2]);
    choose(shop.carts[2]);
    game.waitFor([&] { return shop.canScroll; });
    float arrived = shop.walked;
    game.drag(shop.stands[2], Vec2{-3, 0});
    EXPECT_FLOAT_EQ(shop.walked, arrived + 4);
    EXPECT_EQ(shop.tapCount, 2) << "which chooses none";
}

TEST(SupermarketByChance, AnyChildCanPlayIt) { childPlays("Supermarket", 600); }

}  // namespace supermarket
