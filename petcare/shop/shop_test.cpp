#include "petcare/shop/shop.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/player/arrivals.h"
#include "engine/camera.h"
#include "engine/play.h"
#include "petcare/coin_page.h"
#include "petcare/pet_room.h"

namespace {

struct Shopping : Play {
    Shopping() : Play("Bedroom") { wait(0.5f); }
    auto& data() const { return GameManager::instance->gameData; }
    std::vector<Ref<ShopItem>> lamps() const { return findObject("Kinds")->child("lamp")->allBelow<ShopItem>(); }
    bool lampLooksLike(const char* colour) const {
        return findObject("LampOn")->get<Sprite>()->picture == Picture(std::string("table-lamp 1.15") + colour);
    }
    void openKind(const std::string& kind) {
        for (auto& tab : all<KindTab>())
            if (tab->kind == kind) return tap(tab);
        FAIL() << kind;
    }
    void openShop() {
        tap(PetShop::instance->shopButton);
        wait(0.6f);
    }
};

TEST(PetsShop, ALampIsBoughtOnceAndStaysInTheRoom) {
    Shopping game;
    game.data().TotalSmiley = 3;
    game.openShop();
    EXPECT_TRUE(findObject("TableLamp")->child("LampOn")->isShown()) << "in the shop a tap does not switch it off";
    game.tap(findObject("PhotoFrame")->position());
    game.wait(0.6f);
    EXPECT_TRUE(findObject("Kinds")->child("keepsake")->isShown()) << "the lamp's glow reaches over it";
    game.openKind("buddy");
    EXPECT_TRUE(findObject("Kinds")->child("buddy")->isShown());
    game.openKind("lamp");
    game.tap(game.lamps().at(1));
    game.tap(findObject("Buy"));
    game.wait(1);
    EXPECT_EQ(game.data().TotalSmiley, 1);
    EXPECT_TRUE(game.lampLooksLike(" sun=blossom apricot=berry"));
    game.wait(1);
    EXPECT_FALSE(boundsOf(*PetShop::instance->tray).meets(boundsOf(*findObject("TableLamp")))) << "one sees the new lamp";
    EXPECT_TRUE(boundsOf(*findObject("TableLamp")).holds(findObject("Success")->position())) << "and stars on it";
    game.tap(findObject("Buddy")->position() + Vec2{0, 1});
    game.wait(0.6f);
    EXPECT_EQ(PetShop::instance->tray->localPosition(), PetShop::instance->trayPlace) << "a tap calls it back";
    EXPECT_TRUE(findObject("Kinds")->child("buddy")->isShown());

    game.openKind("lamp");
    game.tap(game.lamps().at(0));
    EXPECT_TRUE(game.lampLooksLike(""));
    game.wait(3);
    game.tap(game.lamps().at(1));
    EXPECT_EQ(game.data().TotalSmiley, 1) << "it is paid for";
    game.wait(3);

    game.tap(game.lamps().at(2));
    EXPECT_TRUE(findObject("Buy")->child("Cover")->isShown()) << "it costs 3";
    openScene("Bedroom");
    game.wait(0.5f);
    EXPECT_TRUE(game.lampLooksLike(" sun=blossom apricot=berry"));
}

TEST(PetsShop, WhatWasBoughtOnAnotherDeviceStaysBought) {
    Shopping game;
    game.openShop();
    std::string& kept = game.data().shopData;
    const std::string toBuy = "\"buyStatus\":false";
    for (size_t at; (at = kept.find(toBuy)) != kept.npos;) kept.replace(at, toBuy.size(), "\"buyStatus\":true");
    arrivals::onRecord();
    game.openKind("lamp");
    game.tap(game.lamps().at(1));
    EXPECT_TRUE(game.lampLooksLike(" sun=blossom apricot=berry"));
    EXPECT_EQ(kept.find(toBuy), kept.npos) << "the shop has written down what it knew before";
}

TEST(PetsShop, HidesThePetAndShowsThePiggyBank) {
    Shopping game;
    auto pet = findFirst<PetRoom>()->baby;
    game.openShop();
    EXPECT_EQ(pet->object().localScale().x, 0);
    EXPECT_GT(mainCamera()->size, 5) << "one sees more of the room";
    game.tap(findObject("Sky")->position());
    EXPECT_TRUE(PetShop::instance->isShopOpen) << "the sun keeps still";
    game.tap(findObject("PiggyBank"));
    auto& page = *CoinPage::instance;
    EXPECT_TRUE(page.object().isShown());
    game.tap(page.piggyCollider);
    EXPECT_EQ(page.piggy->state(), "look_up");
    game.tap(findObject("Closer"));
    EXPECT_FALSE(page.object().isShown());
    EXPECT_EQ(game.data().TotalSmiley, 10) << "looking pays nothing";

    EXPECT_TRUE(PetShop::instance->isShopOpen) << "behind the page";
    game.tap(findObject("ShopCloser"));
    EXPECT_EQ(pet->object().localScale().x, 0) << "it waits until the tray is away";
    game.wait(0.6f);
    EXPECT_GT(pet->object().localScale().x, 0);
    EXPECT_EQ(mainCamera()->size, 5);
}

TEST(PetsShop, OpensAgainAsSoonAsItIsClosed) {
    Shopping game;
    auto& shop = *PetShop::instance;
    for (int round = 0; round < 3; round++) {
        game.openShop();
        EXPECT_TRUE(shop.isShopOpen && shop.tray->isShown());
        EXPECT_EQ(shop.tray->localPosition(), shop.trayPlace);
        EXPECT_FALSE(mainCamera()->view().meets(boundsOf(*shop.shopButton))) << "it has made way";
        round == 1 ? onBackKey() : game.tap(findObject("ShopCloser"));
    }
    game.wait(1);
    EXPECT_TRUE(!shop.isShopOpen && !shop.tray->isShown() && isOpen("Bedroom"));
}

TEST(PetsShop, HasSixPagesInEachRoomAndChangesAllOfAThing) {
    Shopping game;
    for (auto room : {"Bedroom", "Kitchen", "Bathroom", "Toyroom"}) {
        openScene(room);
        game.wait(0.5f);
        game.openShop();
        EXPECT_EQ(game.all<KindTab>().size(), 6u) << room;
    }
    game.openKind("car");
    game.tap(findObject("Kinds")->child("car")->allBelow<ShopItem>().at(1));
    game.tap(findObject("Buy"));
    EXPECT_EQ(findObject("Car")->getBelow<Sprite>()->picture, Picture("noto:automobile 1.75 centred"));
}

TEST(PetsShop, SellsAnotherRobot) {
    Shopping game;
    openScene("Kitchen");
    game.wait(0.5f);
    auto robots = findObject("Robot")->children();
    EXPECT_TRUE(robots.at(0)->isShown() && !robots.at(1)->isShown());
    game.openShop();
    game.openKind("robot");
    game.tap(findObject("Kinds")->child("robot")->allBelow<ShopItem>().at(1));
    game.tap(findObject("Buy"));
    EXPECT_TRUE(robots.at(1)->isShown() && !robots.at(0)->isShown());
    game.wait(1);
    EXPECT_TRUE(mainCamera()->view().holds(findObject("Success")->position())) << "though the robot is still to come";
}

TEST(PetsShop, KeepsWhatWasBoughtInTheFormThatBackupsHave) {
    Shopping game;
    EXPECT_TRUE(game.data().shopData.starts_with(R"({"data":[{"itemUniqueId":"bed","buyStatus":true,"isActivated":true},)"));
    std::string nested = std::string(200'000, '[') + std::string(200'000, ']');
    for (std::string damaged : {"[]", "{\"data\":7}", "nonsense", R"({"data":[5,{"itemUniqueId":"lamp"}]})", nested.c_str()}) {
        game.data().shopData = damaged;
        openScene("Kitchen");
        game.wait(0.2f);
        EXPECT_TRUE(findObject("PlateOnTable")) << damaged.substr(0, 80);
    }
}

}  // namespace
