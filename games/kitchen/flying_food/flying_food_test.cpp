#include "games/kitchen/flying_food/flying_food.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace flying_food {
namespace {

/// Opens all pairs, one wrong one first.
void emptyTheMachine(Play& play) {
    auto& game = *play.first<FlyingFoodGame>();
    auto first = game.boxes[0];
    auto other = *std::ranges::find_if(game.boxes, [&](auto& box) { return !box->hidesTheSameAs(*first); });
    play.tap(first);
    play.tap(other);  // too early: the first lid is still on its way
    play.wait(0.6f);
    EXPECT_EQ(game.openBox, first);
    play.tap(other);
    play.wait(0.6f);
    EXPECT_FALSE(game.openBox);
    EXPECT_EQ(game.pairs, 0);

    for (auto& box : game.boxes) {
        if (box->isFound) continue;
        auto like = *std::ranges::find_if(game.boxes, [&](auto& one) { return one != box && one->hidesTheSameAs(*box); });
        for (auto& next : {box, like}) {
            play.tap(next);
            play.wait(0.6f);
        }
        EXPECT_TRUE(box->isFound && like->isFound);
    }
    EXPECT_EQ(game.pairs, 4);
    play.waitFor([&] { return game.eaters[0]->isTapOn; }, 9);
}

}  // namespace

TEST(FlyingFood, PlaysToItsRewardWithOneFinger) {
    Play play("FlyingFood");
    emptyTheMachine(play);
    auto& game = *play.first<FlyingFoodGame>();
    play.wait(3);
    EXPECT_EQ(game.bars[0]->fill, 0) << "nothing gets into a closed mouth";
    play.press(game.eaters[0]);
    play.waitFor([&] { return game.bars[0]->fill >= 1; }, 40);
    EXPECT_EQ(game.eaters[0]->animator->state(), "eating") << "it finishes its last bite, and then dances";
    play.lift();
    EXPECT_EQ(game.bars[1]->fill, 0);
    play.waitFor("MiniGame");
}

TEST(FlyingFood, TheVeryFirstBiteFliesIntoTheMouth) {
    Play play("FlyingFood");
    emptyTheMachine(play);
    auto& game = *play.first<FlyingFoodGame>();
    play.press(game.eaters[0]);
    play.waitFor([&] { return game.bars[0]->fill > 0; }, 3);  // the second one takes longer
}

TEST(FlyingFood, WhoOnlyTapsTheMouthFeedsItToo) {
    Play play("FlyingFood");
    emptyTheMachine(play);
    auto& game = *play.first<FlyingFoodGame>();
    for (int taps = 0; taps < 150 && game.bars[0]->fill < 1; taps++) {
        play.press(game.eaters[0]);
        play.wait(0.1f);
        play.lift();
        play.wait(0.7f);
    }
    EXPECT_GE(game.bars[0]->fill, 1);
}

TEST(FlyingFood, AnyChildCanPlayIt) { childPlays("FlyingFood", 400); }

}  // namespace flying_food
