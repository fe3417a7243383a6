#include "games/search/missing_item_train/missing_item_train.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace missing_item_train {

static void loadAndOpen(Play& play, MissingItemTrainGame& game) {
    for (auto& parcel : game.parcels)
        for (auto& car : game.cars)
            if (car->look == parcel->look) play.drag(parcel, car);
    play.waitFor([&] { return game.step == game.opening; }, 8);
    for (auto& gift : game.gifts) {
        play.tap(gift);
        play.tap(gift);
    }
    EXPECT_EQ(game.openGifts, 3) << "each opens once";
}

static bool isMissing(const Ref<OfferedToy>& toy) {
    auto& robbed = MissingItemTrainGame::instance->robbedBox;
    return robbed && toy->object().isShown() && toy->get<Sprite>()->picture == robbed->toy->picture;
}

TEST(MissingItemTrain, PlaysToItsReward) {
    Play play("MissingItemTrain");
    auto& game = *play.first<MissingItemTrainGame>();
    for (int round = 0; round < game.gameRound; round++) {
        play.waitFor([&] { return game.step == game.loading; }, 8);
        play.wait(2);
        EXPECT_EQ(game.help->isShown(), round == 0) << "later the child knows how";
        auto wrong = game.cars[0]->look == game.parcels[0]->look ? game.cars[1] : game.cars[0];
        play.drag(game.parcels[0], wrong);
        play.wait(1);
        EXPECT_EQ(game.loadedParcels, 0) << "of another colour";
        loadAndOpen(play, game);
        play.waitFor([&] { return game.step == game.searching; }, 8);
        EXPECT_EQ(std::ranges::count_if(game.toys, isMissing), 1);
        auto missing = *std::ranges::find_if(game.toys, isMissing);
        for (auto& other : game.gifts)
            if (other != game.robbedBox) {
                play.drag(missing, other);
                play.wait(1.5f);
            }
        EXPECT_FALSE(missing->isDropped) << "only the robbed box wants it";
        play.drag(missing, game.robbedBox);
        for (auto& toy : game.toys)
            EXPECT_NE(touchableAt(toy->position()), toy->objectPointer()) << "it would lie over the next boxes";
    }
    play.waitFor("MiniGame", 12);
}

TEST(MissingItemTrain, AQuickChildTakesTheToyOnItsWayUp) {
    Play play("MissingItemTrain");
    auto& game = *play.first<MissingItemTrainGame>();
    play.waitFor([&] { return game.step == game.loading; }, 8);
    loadAndOpen(play, game);
    play.waitFor([&] { return std::ranges::any_of(game.toys, isMissing); }, 8);
    auto missing = *std::ranges::find_if(game.toys, isMissing);
    play.wait(0.1f);
    play.press(missing);
    Vec2 place = missing->position();
    play.wait(0.2f);
    EXPECT_EQ(missing->position(), place) << "it stays in the hand";
    play.moveTo(game.robbedBox);
    play.lift();
    EXPECT_TRUE(game.robbedBox->toy->object().isShown());
    play.waitFor(
        [&] {
            EXPECT_FALSE(game.help->isShown()) << "nothing is left to be done";
            return game.step == game.travelling;
        },
        8);
}

TEST(MissingItemTrain, AnyChildCanPlayIt) { childPlays("MissingItemTrain", 400); }

}  // namespace missing_item_train
