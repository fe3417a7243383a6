#include "petcare/shop/shop.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"

namespace {

struct Shopping : Play {
    Shopping() : Play("Bedroom") { wait(0.5f); }
    auto& data() const { return GameManager::instance->gameData; }
    std::vector<Ref<ShopItem>> lamps() const { return findObject("Kinds")->child("lamp")->allBelow<ShopItem>(); }
    bool lampLooksLike(const char* colour) const {
        return findObject("LampOn")->get<Sprite>()->picture == Picture(std::string("table-lamp 1.15") + colour);
    }
    void openShop() {
        tap(ShopController::instance->object().child("Button"));
        wait(0.6f);
        tap(Vec2{5.5f, -0.6f});
        wait(0.2f);
    }
};

TEST(PetsShop, ALampIsBoughtOnceAndStaysInTheRoom) {
    Shopping game;
    game.data().TotalSmiley = 3;
    game.openShop();
    EXPECT_TRUE(findObject("TableLamp")->child("LampOn")->isShown()) << "in the shop a tap does not switch it off";
    game.tap(findObject("NextKind"));
    EXPECT_TRUE(findObject("Kinds")->child("buddy")->isShown());
    for (int kinds = 0; kinds < 4; kinds++) game.tap(findObject("NextKind"));
    game.tap(game.lamps().at(1));
    game.tap(findObject("Buy"));
    EXPECT_EQ(game.data().TotalSmiley, 1);
    EXPECT_TRUE(game.lampLooksLike(" sun=blossom apricot=berry"));

    game.tap(game.lamps().at(0));
    EXPECT_TRUE(game.lampLooksLike(""));
    game.tap(game.lamps().at(1));
    EXPECT_EQ(game.data().TotalSmiley, 1) << "it is paid for";

    game.tap(game.lamps().at(2));
    EXPECT_TRUE(findObject("Buy")->child("Cover")->isShown()) << "it costs 3";
    openScene("Bedroom");
    game.wait(0.5f);
    EXPECT_TRUE(game.lampLooksLike(" sun=blossom apricot=berry"));
}

TEST(PetsShop, KeepsWhatWasBoughtInTheFormThatBackupsHave) {
    Shopping game;
    EXPECT_TRUE(game.data().shopData.starts_with(R"({"data":[{"itemUniqueId":"bed","buyStatus":true,"isActivated":true},)"));
    for (auto damaged : {"[]", "{\"data\":7}", "nonsense", R"({"data":[5,{"itemUniqueId":"lamp"}]})"}) {
        game.data().shopData = damaged;
        openScene("Kitchen");
        game.wait(0.2f);
        EXPECT_TRUE(findObject("PlateOnTable")) << damaged;
    }
}

}  // namespace
