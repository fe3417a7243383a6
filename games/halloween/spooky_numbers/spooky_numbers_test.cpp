#include "games/halloween/spooky_numbers/spooky_numbers.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/play.h"

namespace spooky_numbers {

using Group = Treats;

struct SpookyNumbers : testing::Test {
    Play game{"SpookyNumbers"};
    SpookyNumberSortingManager& night = *game.first<SpookyNumberSortingManager>();

    void waitForTreats() {
        game.waitFor([&] { return night.collectableItemPosList[0]->get<Collider>()->isOn(); }, 15);
    }
    Ref<PumpkinTrain> train() { return night.numberSortingList.at(night.roundCount); }
    Ref<Group> group(bool fits) {
        for (auto& one : night.collectableItemPosList)
            if ((one->itemId == train()->pumpkinId) == fits) return one;
        return nullptr;
    }
    void sort() {
        waitForTreats();
        game.drag(group(true), train()->position() + Vec2{0, 1});
    }
};

TEST_F(SpookyNumbers, PlaysToItsReward) {
    game.tap(Vec2{0, 3});  // an impatient child
    waitForTreats();
    auto wrong = group(false);
    Vec2 home = wrong->position();
    game.drag(wrong, train()->position() + Vec2{0, 1});
    EXPECT_TRUE(night.isBusy) << "nothing can be taken while it goes back";
    game.waitFor([&] { return !night.isBusy; }, 1.7f);
    EXPECT_LT(distance(wrong->position(), home), 0.001f);
    EXPECT_EQ(night.roundCount, 0);

    for (int sorted = 0; sorted < 15; sorted++) {
        waitForTreats();
        ASSERT_EQ(night.treatKind, sorted / 3);
        ASSERT_EQ(night.roundCount, sorted % 3);
        bool isLongest = train()->pumpkinPosList.size() == 6;
        sort();
        if (isLongest) touchAll(game, 0.5f);  // its riders
    }
    game.waitFor([&] { return night.moonlight->fill == 1; }, 3);
    game.waitFor([&] { return night.nextMove().thing == Ref<Object>(night.lastTreat); }, 12);
    game.drag(night.lastTreat, night.nextMove().goal->position() + Vec2{0, 1.5f});
    EXPECT_TRUE(night.lastTreat->isDropped) << "the ghost gets something, too";
    game.waitFor([&] { return night.isParade; });
    game.wait(1.5f);
    for (auto& rider : game.all<PumpkinRider>())
        if (std::abs(rider->position().x) < 5) {
            game.tap(rider);
            EXPECT_FALSE(rider->balloonMain->parent()) << "its balloon flies";
            game.wait(0.3f);
        }
    game.waitFor("MiniGame", 20);
}

TEST_F(SpookyNumbers, ATreatThatIsTakenTooEarlyStillGoesToItsPlace) {
    waitForTreats();  // the last one is still coming down
    auto last = night.collectableItemPosList.back();
    game.tap(last);
    game.wait(2);
    EXPECT_LT(distance(last->position(), {last->position().x, night.collectableItemPosList[0]->position().y}), 0.01f);
}

TEST_F(SpookyNumbers, EachRiderGetsOneAndKeepsIt) {
    night.treatKind = 1;
    night.numberSortingList[0]->couple(1);
    game.wait(0.5f);
    sort();
    auto riders = night.numberSortingList[0]->riders();
    EXPECT_EQ(riders.size(), night.numberSortingList[0]->lengths.at(1));
    for (auto& rider : riders) game.waitFor([&] { return rider->sticker->object().isShown(); }, 6);
}

TEST(SpookyNumbersAtRandom, AnyChildCanPlayIt) { childPlays("SpookyNumbers", 600); }

}  // namespace spooky_numbers
