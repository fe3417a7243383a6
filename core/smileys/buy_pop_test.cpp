#include "core/smileys/buy_pop.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/player/saved_game.h"
#include "core/test_app.h"
#include "engine/collider.h"
#include "engine/sprite.h"

TEST(BuyPop, PaysOnceAndOnlyWithEnoughSmileys) {
    TestApp app;
    setContentFolder({});  // the app's own pop-up
    auto& data = GameManager::instance->gameData;
    auto pop = copy(objectTemplate("core/smileys/buy_pop"))->get<BuyPop>();
    auto hat = createObject("Hat");
    hat->add<Sprite>()->picture = Picture("knit-cap");
    int unlocked = 0;
    auto ask = [&](int price) { pop->ask(hat, price, [&] { unlocked++; }); };

    data.TotalSmiley = 3;
    ask(4);
    pop->onBuyButtonClick();
    EXPECT_EQ(data.TotalSmiley, 3);
    EXPECT_EQ(unlocked, 0);
    ask(2);
    pop->onBuyButtonClick();
    pop->onBuyButtonClick();
    EXPECT_EQ(data.TotalSmiley, 1) << "a second tap pays nothing";
    EXPECT_EQ(unlocked, 1);
    TestApp::wait(1);
    EXPECT_FALSE(pop->object().isShown());
    EXPECT_EQ(SavedGame::load().TotalSmiley, 1) << "both are saved";
    ask(1);
    EXPECT_TRUE(pop->buyButton->get<Collider>()->isOn()) << "it has exactly enough";
    pop->onBuyButtonClick();
    EXPECT_EQ(data.TotalSmiley, 0);
}
