#include "games/halloween/spooky_numbers/spooky_numbers.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace spooky_numbers {

struct SpookyNumbers : testing::Test {
    Play game{"SpookyNumbers"};
    SpookyNumbersGame& night = *game.first<SpookyNumbersGame>();

    void waitForTreats() {
        game.waitFor([&] { return night.treats[0]->get<Collider>()->isOn(); }, 15);
    }
    Ref<PumpkinTrain> train() { return night.trains.at(night.roundCount); }
    Ref<Treats> group(bool fits) {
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
    EXPECT_NEAR(night.hand->endPlace.x, train()->position().x, 0.1f) << "the hand brings them to the train, not to one rider";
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
        sort();
    }
    game.waitFor([&] { return night.moonlight->fill == 1; }, 3);
    game.waitFor("MiniGame", 13);
}

TEST_F(SpookyNumbers, TreatsAreTakenOutOfTheirHopAndFindHome) {
    waitForTreats();
    auto treats = group(false);
    Vec2 home = treats->position();
    for (float later : {0.05f, 0.2f, 0.35f}) {
        SCOPED_TRACE(later);
        game.tap(treats);
        game.wait(later);
        game.press(treats);
        game.moveTo(Vec2{0, 0});
        game.wait(0.6f);
        EXPECT_LT(distance(treats->position(), {0, 0}), 1.5f) << "they stay in the hand";
        game.lift();
        game.waitFor([&] { return !night.isBusy; }, 2);
        EXPECT_EQ(treats->position(), home);
        EXPECT_EQ(Drag::liftOf(treats->object()), 0);
    }
}

TEST_F(SpookyNumbers, EachRiderGetsOneAndKeepsIt) {
    constexpr int caps = 2;
    night.treatKind = caps;
    waitForTreats();
    auto riders = train()->riders();
    EXPECT_EQ(riders.size(), train()->seats.size());
    auto treat = group(true)->places[0]->child(0);
    sort();
    Vec2 seenLast;
    auto isGiven = [&] {
        if (treat) seenLast = treat->position();
        return !treat;
    };
    game.waitFor(isGiven, 2);
    EXPECT_LT(distance(seenLast, riders[0]->cap->position()), 0.5f) << "it flies to where it is worn";
    game.wait(0.1f);
    EXPECT_EQ(riders[0]->figure->state(), "happy");
    EXPECT_LT(riders[0]->figure->progress(), 0.2f) << "glad of it, and not before";
    game.wait(2);
    for (auto& rider : riders) EXPECT_TRUE(rider->cap->picture);
}

TEST(SpookyNumbersAtRandom, AnyChildCanPlayIt) { childPlays("SpookyNumbers", 600); }

}  // namespace spooky_numbers
