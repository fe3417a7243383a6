#include "games/search/missing_item_train/missing_item_train.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace missing_item_train {

TEST(MissingItemTrain, PlaysToItsReward) {
    Play play("MissingItemTrain");
    auto& game = *play.first<MissingItemTrainGame>();
    for (int round = 0; round < game.rounds; round++) {
        play.waitFor([&] { return game.step == game.loading; }, 8);
        auto wrong = game.cars[0]->look == game.parcels[0]->look ? game.cars[1] : game.cars[0];
        play.drag(game.parcels[0], wrong);
        play.wait(1);
        EXPECT_EQ(game.loadedParcels, 0) << "of another colour";
        for (auto& parcels : game.parcels)
            for (auto& car : game.cars)
                if (car->look == parcels->look) play.drag(parcels, car);
        play.waitFor([&] { return game.step == game.opening; }, 8);
        for (auto& gift : game.gifts) {
            play.tap(gift);
            play.tap(gift);
        }
        EXPECT_EQ(game.openGifts, 3) << "each opens once";
        play.waitFor([&] { return game.step == game.searching; }, 8);
        auto isMissing = [&](auto& toy) { return toy->template get<Sprite>()->picture == game.robbedBox->toy->picture; };
        EXPECT_EQ(std::ranges::count_if(game.toys, isMissing), 1);
        for (auto& other : game.gifts)
            if (other != game.robbedBox) {
                play.drag(*std::ranges::find_if(game.toys, isMissing), other);
                play.wait(1.5f);
            }
        EXPECT_EQ(game.step, game.searching) << "only the robbed box wants it";
        play.drag(*std::ranges::find_if(game.toys, isMissing), game.robbedBox);
        auto kept = *std::ranges::find_if(game.toys, [](auto& toy) { return !toy->isDropped; });
        play.press(kept);
        play.wait(1.8f);
        play.lift();
        EXPECT_FALSE(kept->object().isShown()) << "it would lie over the next boxes";
    }
    play.waitFor("MiniGame", 12);
}

TEST(MissingItemTrain, AnyChildCanPlayIt) { childPlays("MissingItemTrain", 400); }

}  // namespace missing_item_train
