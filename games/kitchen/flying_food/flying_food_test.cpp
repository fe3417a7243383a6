#include "games/kitchen/flying_food/flying_food.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/play.h"

namespace flying_food {
namespace {

/// Opens all pairs, one wrong one first.
void emptyTheMachine(Play& play) {
    auto& game = *play.first<SceneManagerFlyingFood>();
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
    play.waitFor([&] { return game.isFeeding; }, 9);
}

}  // namespace

TEST(FlyingFood, AMouthThatIsHeldOpensAgainAfterItsBite) {
    Play play("FlyingFood");
    auto& game = *play.first<SceneManagerFlyingFood>();
    auto first = game.boxes[0];
    for (auto& box :
         {first, *std::ranges::find_if(game.boxes, [&](auto& one) { return one != first && game.isPair(*one, *first); })}) {
        play.tap(box);
        play.wait(0.6f);
    }
    play.press(game.allCharacters[0]);
    play.wait(2);
    EXPECT_EQ(game.allCharacters[0]->thisAnimator->state(), "Mopen");
    play.lift();
}

TEST(FlyingFood, PlaysToItsRewardWithOneFinger) {
    Play play("FlyingFood");
    emptyTheMachine(play);
    auto& game = *play.first<SceneManagerFlyingFood>();
    int turn = -1;
    game.thrower->onThrow.listen(&game, [&](int side) { turn = side; });
    for (int held = -1; game.isFeeding; play.wait(0.1f)) {
        if (held == turn) continue;
        if (held >= 0) play.lift();
        held = turn;
        play.press(game.allCharacters.at(held));
    }
    play.lift();
    EXPECT_GT(std::min(game.progressBars[0]->fill, game.progressBars[1]->fill), 0.3f) << "both have their turns";
    touchAll(play);
    play.waitFor("MiniGame");
}

TEST(FlyingFood, OneMouthIsEnough) {
    Play play("FlyingFood");
    emptyTheMachine(play);
    auto& game = *play.first<SceneManagerFlyingFood>();
    play.press(game.allCharacters[1]);
    play.waitFor([&] { return game.progressBars[1]->fill >= 1; }, 40);
    play.lift();
    EXPECT_EQ(game.progressBars[0]->fill, 0) << "nothing gets into a closed mouth";
}

TEST(FlyingFood, AnyChildCanPlayIt) { childPlays("FlyingFood", 400); }

}  // namespace flying_food
