#include "games/kitchen/flying_food/flying_food.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace flying_food {
namespace {

/// Opens all pairs, one wrong one first.
void emptyTheMachine(Play& play) {
    auto& game = *play.first<FlyingFoodGame>();
    auto first = game.boxes[0];
    auto other = *std::ranges::find_if(game.boxes, [&](auto& box) { return !game.isPair(*box, *first); });
    play.tap(first);
    play.tap(other);  // too early: the first lid is still on its way
    play.wait(0.6f);
    EXPECT_EQ(game.previousBoxSelected, first);
    play.tap(other);
    play.wait(0.6f);
    EXPECT_FALSE(game.previousBoxSelected);
    EXPECT_EQ(game.matchCount, 0);

    for (auto& box : game.boxes) {
        if (box->isFound) continue;
        auto like = *std::ranges::find_if(game.boxes, [&](auto& one) { return one != box && game.isPair(*one, *box); });
        for (auto& next : {box, like}) {
            play.tap(next);
            play.wait(0.6f);
        }
        EXPECT_TRUE(box->isFound && like->isFound);
    }
    EXPECT_EQ(game.matchCount, 4);
    play.waitFor([&] { return game.characters[0]->isTapOn; }, 9);
}

}  // namespace

TEST(FlyingFood, PlaysToItsRewardWithOneFinger) {
    Play play("FlyingFood");
    emptyTheMachine(play);
    auto& game = *play.first<FlyingFoodGame>();
    play.wait(3);
    EXPECT_EQ(game.progressBars[0]->fill, 0) << "nothing gets into a closed mouth";
    play.press(game.characters[0]);
    play.waitFor([&] { return game.progressBars[0]->fill >= 1; }, 40);
    play.lift();
    EXPECT_EQ(game.progressBars[1]->fill, 0);
    play.waitFor("MiniGame");
}

TEST(FlyingFood, AnyChildCanPlayIt) { childPlays("FlyingFood", 400); }

}  // namespace flying_food
