#include "games/halloween/spooky_numbers/spooky_numbers.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace spooky_numbers {

using Group = Treats;

struct SpookyNumbers : testing::Test {
    Play game{"SpookyNumbers"};
    SpookyNumbersGame& night = *game.first<SpookyNumbersGame>();

    void waitForTreats() {
        game.waitFor([&] { return night.treats[0]->get<Collider>()->isOn(); }, 15);
    }
    Ref<PumpkinTrain> train() { return night.trains.at(night.roundCount); }
    Ref<Group> group(bool fits) {
        for (auto& one : night.treats)
            if ((one->number == train()->number) == fits) return one;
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
    game.tap(wrong);
    game.press(wrong);
    EXPECT_TRUE(wrong->isDragged) << "what was only tapped is taken out of its hop";
    game.lift();
    game.wait(0.5f);

    for (int sorted = 0; sorted < 15; sorted++) {
        waitForTreats();
        ASSERT_EQ(night.treatKind, sorted / 3);
        ASSERT_EQ(night.roundCount, sorted % 3);
        sort();
    }
    game.waitFor([&] { return night.moonlight->fill == 1; }, 3);
    game.waitFor("MiniGame", 13);
}

TEST_F(SpookyNumbers, EachRiderGetsOneAndKeepsIt) {
    night.treatKind = 1;
    game.wait(0.5f);
    sort();
    auto riders = night.trains[0]->riders();
    EXPECT_EQ(riders.size(), night.trains[0]->seats.size());
    game.waitFor([&] { return riders[0]->sticker->object().isShown(); }, 2);
    game.wait(0.1f);
    EXPECT_EQ(riders[0]->figure->state(), "happy");
    EXPECT_LT(riders[0]->figure->progress(), 0.2f) << "glad of it, and not before";
    game.wait(2);
    for (auto& rider : riders) EXPECT_TRUE(rider->sticker->object().isShown());
}

TEST(SpookyNumbersAtRandom, AnyChildCanPlayIt) { childPlays("SpookyNumbers", 600); }

}  // namespace spooky_numbers
