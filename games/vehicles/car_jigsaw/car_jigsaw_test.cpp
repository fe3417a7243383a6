#include "games/vehicles/car_jigsaw/car_jigsaw.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace car_jigsaw {

void search(Play& play, SceneManagerCarJigsaw& game) {
    play.waitFor([&] { return game.isSearching; }, 30);
    for (auto& item : game.hidden_item)
        if (item->hides()) play.tap(item);
    play.wait(0.6f);
}

TEST(CarJigsaw, PlaysThreeCarsToItsReward) {
    Play play("CarJigsaw");
    auto& game = *play.first<SceneManagerCarJigsaw>();
    for (int car = 0; car < 3; car++) {
        EXPECT_EQ(game.car_count, car);
        search(play, game);
        auto pieces = play.all<CarJigsawDrag>();
        ASSERT_EQ(pieces.size(), 4u);
        auto& cutter = *CarCutter::instance;
        if (car == 0) {
            play.drag(pieces[0], cutter.placeOf(pieces[1]));
            play.wait(0.7f);
            EXPECT_EQ(game.match_count, 0) << "another piece's place does not take it";
            EXPECT_LT(distance(pieces[0]->position(), pieces[0]->defaultPos->position()), 0.01f);
        }
        for (auto& piece : pieces) play.drag(piece, cutter.placeOf(piece));
        EXPECT_EQ(game.match_count, 4);
        EXPECT_TRUE(game.car_main->object().isShown()) << "the real car is back";
        if (car < 2) play.waitFor([&] { return game.car_count == car + 1; }, 15);
    }
    play.waitFor("MiniGame");
}

TEST(CarJigsaw, AnyChildCanPlayIt) { childPlays("CarJigsaw", 300); }

}  // namespace car_jigsaw
