#include "games/search/missing_item_train/missing_item_train.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/play.h"

namespace missing_item_train {

TEST(MissingItemTrain, PlaysToItsReward) {
    Play play("MissingItemTrain");
    auto& game = *play.first<SceneManagerFindTheMissingItemTrain>();
    for (int round = 0; round < game.gamePlayTimes; round++) {
        play.waitFor([&] { return game.step == game.loading; }, 8);
        auto wrong = game.cars[0]->look == game.box[0]->look ? game.cars[1] : game.cars[0];
        play.drag(game.box[0], wrong);
        play.wait(1);
        EXPECT_EQ(game.boxDropCount, 0) << "of another colour";
        for (auto& box : game.box)
            for (auto& car : game.cars)
                if (car->look == box->look) play.drag(box, car);
        play.waitFor([&] { return game.step == game.opening; }, 8);
        for (auto& gift : game.trainBox) {
            play.tap(gift);
            play.tap(gift);
        }
        EXPECT_EQ(game.toyCount, 3) << "each opens once";
        touchAll(play);  // the dark windows
        play.waitFor([&] { return game.step == game.searching; }, 8);
        EXPECT_EQ(game.robbed.size(), round + 1u);
        for (auto& box : std::vector(game.robbed)) {
            auto isMissing = [&](auto& toy) { return toy->template get<Sprite>()->picture == box->toy->picture; };
            EXPECT_EQ(std::ranges::count_if(game.toyList, isMissing), 1);
            auto toy = *std::ranges::find_if(game.toyList, isMissing);
            auto other = *std::ranges::find_if(game.trainBox, [&](auto& one) { return one != box; });
            if (round == 0) {
                play.drag(toy, other);
                play.wait(1.5f);
                EXPECT_EQ(game.robbed.size(), 1u) << "only the robbed box wants it";
            }
            play.drag(toy, box);
            play.wait(0.5f);
        }
        EXPECT_TRUE(game.robbed.empty());
        auto left = *std::ranges::find_if(game.toyList, [](auto& toy) { return !toy->isDropped; });
        play.press(left);
        play.wait(0.7f);
        play.lift();
        play.wait(1);
        EXPECT_FALSE(left->object().isShown()) << "it would lie over the next boxes";
    }
    touchAll(play);
    play.waitFor("MiniGame", 12);
}

TEST(MissingItemTrain, AnyChildCanPlayIt) { childPlays("MissingItemTrain", 400); }

}  // namespace missing_item_train
