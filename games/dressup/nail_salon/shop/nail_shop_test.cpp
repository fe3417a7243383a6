#include "games/dressup/nail_salon/shop/nail_shop.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"
#include "games/dressup/nail_salon/free_design.h"

namespace nail_salon {

TEST(NailShop, SellsAPatternOnceForAllNails) {
    Play game("ZadEvezUraveMainMenu");
    auto& smileys = GameManager::instance->gameData.TotalSmiley;
    smileys = 5;
    game.wait(2);
    game.tap(findObject("ShopButton"));
    game.wait(1.5f);
    auto rows = game.all<WareRow>();
    ASSERT_EQ(rows.size(), 5u);
    for (auto& row : rows) EXPECT_GE(row->wares.size(), 3u);
    auto pattern = rows[0]->wares.at(1);
    auto purse = findObject("PurseCount")->get<Text>();
    game.tap(pattern);
    game.tap(findObject("Buy"));
    EXPECT_EQ(smileys, 2);
    EXPECT_GT(game.first<BuyPop>()->purse->text, "2") << "they leave it one by one";
    game.wait(0.6f);
    EXPECT_EQ(game.first<BuyPop>()->purse->text, "2") << "while the child still looks there";
    game.wait(0.2f);
    EXPECT_EQ(purse->text, "2");
    EXPECT_TRUE(pattern->owned->isShown());
    game.tap(pattern);
    game.wait(0.5f);
    EXPECT_FALSE(findObject("Buy")) << "it is paid for";
    game.tap(rows[0]->wares.at(2));
    game.wait(0.5f);
    EXPECT_TRUE(findObject("Buy")->child("Cover")->isShown()) << "it costs 3";
    for (int i = 0; i < 2; i++) onBackKey();
    game.wait(0.5f);
    EXPECT_FALSE(findObject("PurseCount"));

    openScene("ZadEvezUraveGamePlay");
    game.wait(1);
    auto& patterns = NailTools::instance->paletteOf(NailPalette::patterns);
    EXPECT_TRUE(patterns->isOwned(patterns->soldFrom + 1));
    EXPECT_FALSE(patterns->isOwned(patterns->soldFrom + 2));
}

}  // namespace nail_salon
