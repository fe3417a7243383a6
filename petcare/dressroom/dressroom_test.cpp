#include "petcare/dressroom/dressroom.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"

namespace dressroom {

struct Room : Play {
    Dressroom& now() const { return *Dressroom::instance; }
    GameData& data = GameManager::instance->gameData;
    Room() : Play("Dressroom") { wait(1); }
    std::vector<Ref<ShelfItem>> open(int shelf) {
        tap(now().tabs.at(shelf));
        wait(0.2f);
        return now().shelves.at(shelf)->allBelow<ShelfItem>();
    }
    bool wears(const char* part) const { return !now().baby->clothes->child(part)->get<DressedPart>()->worn().isEmpty(); }
};

TEST(Dressroom, WhatIsLockedCostsItsPriceOnce) {
    Room game;
    auto hats = game.open(2);
    ASSERT_EQ(hats.size(), 16u);
    EXPECT_EQ(game.open(1).size(), 20u);
    EXPECT_EQ(game.open(3).size(), 18u);
    game.open(2);
    game.drag(hats.at(1), game.now().baby);  // or tapped
    EXPECT_TRUE(game.wears("Hat"));

    game.data.TotalSmiley = 1;
    game.now().choose(hats.at(11));
    game.now().buyPopUp->onBuyButtonClick();
    EXPECT_TRUE(game.data.hatIsLocked[11]) << "it costs 2";
    EXPECT_EQ(game.data.TotalSmiley, 1);
    game.data.TotalSmiley = 4;
    game.now().choose(hats.at(11));
    game.tap(findObject("Buy"));
    EXPECT_FALSE(game.data.hatIsLocked[11]);
    EXPECT_EQ(game.data.TotalSmiley, 2);
    EXPECT_EQ(game.now().baby->clothes->child("Hat")->get<DressedPart>()->worn().picture, Closet::get().hats[11].picture);
    game.now().choose(hats.at(1));
    game.now().choose(hats.at(11));
    EXPECT_EQ(game.data.TotalSmiley, 2);
    game.wait(1);
    EXPECT_FALSE(game.now().buyPopUp->object().isShown());
}

TEST(Dressroom, WhatIsNewerThanTheRecordHasToBeBoughtToo) {
    Room game;
    game.data.hatIsLocked.resize(12);
    game.data.TotalSmiley = 9;
    auto hats = game.open(2);
    ASSERT_TRUE(hats.at(15)->isLocked());
    game.now().choose(hats.at(15));
    game.tap(findObject("Buy"));
    EXPECT_EQ(game.data.TotalSmiley, 4);
    EXPECT_FALSE(hats.at(15)->isLocked());
    EXPECT_TRUE(hats.at(14)->isLocked());
}

TEST(Dressroom, WhoTapsTheWantedThingIsShownTheButtonOrWhatIsMissing) {
    Room game;
    auto hat = game.open(2).at(11);  // it costs 2
    auto& pop = *game.now().buyPopUp;
    for (int smileys : {1, 4}) {
        game.data.TotalSmiley = smileys;
        game.now().choose(hat);
        game.wait(1);
        game.tap(smileys < 2 ? pop.buyButton->position() : pop.insideImage->position());
        EXPECT_EQ(motion::isAnyRunning(pop.buyButton), smileys == 4);
        EXPECT_FALSE(motion::isAnyRunning(pop.priceTag->object().child(0)));
        EXPECT_EQ(motion::isAnyRunning(pop.priceTag->object().child(1)), smileys == 1);
        EXPECT_EQ(game.data.TotalSmiley, smileys);
        pop.hide();
        game.wait(1);
    }
}

TEST(Dressroom, PlaysInTheCupboard) {
    Room game;
    auto costumes = game.open(0);
    game.tap(costumes.at(6));  // a jellyfish dances
    game.wait(1);
    game.tap(costumes.at(2));  // nobody can be dressed twice at once
    game.wait(4);
    EXPECT_EQ(game.now().baby->outfit().costume, 6);
    EXPECT_TRUE(game.now().baby->plays("dance"));
    game.waitFor([&] { return !game.now().baby->plays("dance"); }, 3);
    EXPECT_TRUE(game.first<Companion>());
    openScene("Dressroom");
    game.wait(2);
    EXPECT_TRUE(game.wears("Dress")) << "it keeps it on";
    game.tap(findObject("Undress"));
    EXPECT_FALSE(game.wears("Dress"));
    EXPECT_FALSE(game.now().resetDressButton->isShown());
}

TEST(Dressroom, ThePetLeavesTheCupboardForAnotherWish) {
    Room game;
    game.tap(game.open(0).at(1));
    game.wait(1.5f);
    game.tap(findObject("Undress"));
    game.wait(4);
    EXPECT_FALSE(game.wears("Dress"));
    EXPECT_LT(distance(game.now().baby->position(), game.now().babyContainer->position()), 0.01f);
    EXPECT_FALSE(game.now().doors->isShown());
}

TEST(Dressroom, TheDesignedDressCanBePutOnAgain) {
    Room game;
    auto& designed = PetOutfits::instance->designed.at(0).garments;
    designed.resize(4);
    designed[3].motif = Picture("noto:dress");
    openScene("Dressroom");
    game.wait(1);
    game.tap(findObject("Designed"));
    EXPECT_TRUE(game.wears("Dress"));
    EXPECT_FALSE(game.now().customDressButton->isShown());
    game.wait(1);
    game.tap(findObject("Undress"));
    EXPECT_FALSE(game.wears("Dress"));
    EXPECT_TRUE(game.now().customDressButton->isShown());
}

TEST(Dressroom, AnyChildCanPlayIt) { childPlays("Dressroom", 300); }

}  // namespace dressroom
