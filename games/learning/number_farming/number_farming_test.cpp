#include "games/learning/number_farming/number_farming.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace number_farming {

struct FarmDay : Play {
    NumberFarmingGame& farm = *NumberFarmingGame::instance;

    explicit FarmDay(int fruitsInAThought) : Play("NumberFarming") {
        for (auto& thoughts : {farm.cart->thoughts, farm.truck->thoughts}) thoughts->least = thoughts->most = fruitsInAThought;
    }
    /// What the hand would show. Whatever the game does by itself takes no longer than eight seconds.
    HelpingHand::Move awaited() {
        waitFor([&] { return farm.help->next().thing != nullptr; }, 8);
        return farm.help->next();
    }
    void doIt(const HelpingHand::Move& move) {
        if (move.goal) return drag(move.thing, move.goal);
        press(move.thing);
        wait(1.7f);
        lift();
    }
    void goOn(const std::function<bool()>& until) {
        while (!until()) {
            waitFor([&] { return until() || farm.help->next().thing; }, 8);
            if (!until()) doIt(awaited());
            wait(0.2f);
        }
    }
    void playUntilPicking() {
        goOn([&] { return farm.field2->uses == 7; });
        awaited();
    }
};

TEST(NumberFarming, PlaysToItsReward) {
    FarmDay game(1);
    auto& farm = game.farm;
    game.playUntilPicking();
    EXPECT_NE(farm.driver->object().index(), 0);

    auto wrong = farm.field2->object().getBelow<Crop>();
    game.drag(wrong, farm.cart);
    EXPECT_TRUE(farm.cart->fruits.empty()) << "nobody thinks of it now";
    auto tapped = farm.field1->object().getBelow<Crop>();
    game.tap(tapped);
    game.wait(3);
    EXPECT_FALSE(tapped) << "a tap shakes it off";
    EXPECT_EQ(farm.field1->object().allBelow<Crop>().size(), 3u) << "what was taken has grown again";
    EXPECT_EQ(farm.field2->object().allBelow<Crop>().size(), 3u);

    game.goOn([&] { return farm.truck->fruits.size() == 9; });
    EXPECT_EQ(farm.cart->left(), 0);
    game.awaited();
    auto crop = farm.truck->fruits[0];
    auto wrongBox = crop->id == farm.box1->id ? farm.box2 : farm.box1;
    game.press(crop);
    game.moveTo(wrongBox);
    game.wait(0.3f);
    EXPECT_GT(wrongBox->object().localScale().x, 1) << "a box grows while something is held over it";
    game.lift();
    game.wait(2);
    EXPECT_EQ(farm.progressBar->height, 0) << "it comes back from the wrong box";
    game.goOn([&] { return farm.box1->fruits.size() + farm.box2->fruits.size() == 9; });
    EXPECT_NEAR(farm.progressBar->height, 0.6f + 0.6f / 9, 0.001f);
    game.waitFor("MiniGame", 15);
}

TEST(NumberFarming, TheLargestHarvestFindsRoomToo) {
    FarmDay game(3);
    game.goOn([&] { return game.farm.box1->fruits.size() + game.farm.box2->fruits.size() == 27; });
    game.waitFor("MiniGame", 15);
}

TEST(NumberFarming, AHoldCountsOnlyAsLongAsItLasts) {
    FarmDay game(1);
    auto& farm = game.farm;
    game.goOn([&] { return farm.toolIndex == 2; });
    auto can = game.awaited().thing;
    EXPECT_TRUE(farm.help->tap->get<TappingHand>()->isHolding()) << "who only taps waters nothing";
    for (int i = 0; i < 2; i++) {
        game.press(can);
        game.wait(0.9f);
        game.lift();
        EXPECT_EQ(farm.field1->uses, 4 + i) << "two short ones make a long one";
        game.wait(1);
    }
    EXPECT_EQ(farm.field2->uses, 4) << "the other field is still thirsty";
}

TEST(NumberFarming, AnyChildCanPlayIt) { childPlays("NumberFarming", 600); }

}  // namespace number_farming
