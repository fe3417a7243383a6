#include "games/matching/truck_sizes/truck_sizes.h"

#include <gtest/gtest.h>

#include "core/drag/onlooker.h"
#include "engine/play.h"

namespace truck_sizes {

struct TruckSizes : testing::Test {
    Play game{"TruckSizes"};
    TruckSizesGame& truck = *game.first<TruckSizesGame>();

    void dig(Ref<Mound> mound) {
        size_t before = mound->digs;
        game.drag(truck.shovel, Vec2{mound->position().x, -3});
        EXPECT_EQ(mound->digs, before + 1);
        game.waitFor([&] { return !truck.shovel->isActive() || truck.shovel->get<Box>()->isOn(); }, 3);
    }
    void clear(Ref<Mound> mound) {
        while (!mound->isCleared()) dig(mound);
    }
    void digOutCrops() {
        for (auto& mound : truck.mounds)
            if (mound->buried->get<Crop>()) clear(mound);
        EXPECT_FALSE(truck.shovel->isActive());
    }
    bool isHome(Ref<Drag> thing) { return !thing->isMoving && distance(thing->position(), thing->homePlace) < 0.001f; }
    void waitUntilHome(Ref<Drag> thing) {
        game.waitFor([&] { return thing->isMoving; }, 1);
        game.waitFor([&] { return isHome(thing); }, 3);
    }
};

TEST_F(TruckSizes, PlaysToItsReward) {
    game.drag(truck.shovel, Vec2{0, 3});  // there is nothing to dig in the sky
    waitUntilHome(truck.shovel->get<Drag>());

    for (int round = 1; round <= 3; round++) {
        game.waitFor([&] { return truck.shovel->isActive(); });
        digOutCrops();
        game.tap(truck.crops[0]);  // an impatient child
        game.waitFor([&] { return truck.truck->position().x == 0; }, 3);

        auto large = truck.crops[0];
        game.drag(large, truck.crates[2]);
        waitUntilHome(large);
        EXPECT_EQ(truck.dropCount, 0) << "a large crop does not fit into the small crate";

        for (size_t i = 0; i < 3; i++) {
            EXPECT_EQ(truck.crops[i]->object().localScale(), truck.crates[i]->defaultScale);
            game.drag(truck.crops[i], truck.crates[i]);
            game.waitFor([&] { return !truck.crops[i]->object().isActive(); }, 1);
        }
        game.wait(0.6f);
        EXPECT_NEAR(truck.fillImage->fill, round * 0.33f, 0.001f);
    }
    game.waitFor("MiniGame");
}

TEST_F(TruckSizes, ASpadeThatIsLetGoOverAHeapDigsInIt) {
    auto mound = truck.mounds[0];
    game.drag(truck.shovel, mound->position() + Vec2{0.8f, 2.7f});
    EXPECT_EQ(mound->digs, 1u);
    game.wait(0.2f);
    EXPECT_TRUE(mound->dropCollider->holds(truck.shovel->position()));
}

TEST_F(TruckSizes, OnlyToysThatWereDugOutCanBePickedUp) {
    std::vector<Ref<Mound>> overToys;
    for (auto& mound : truck.mounds)
        if (mound->buried->get<Toy>()) overToys.push_back(mound);
    auto found = overToys.at(0)->buried->get<Toy>(), hidden = overToys.at(1)->buried->get<Toy>();
    clear(overToys[0]);
    EXPECT_FALSE(found->get<Box>()->isOn()) << "not before the truck comes";
    digOutCrops();

    EXPECT_TRUE(found->get<Box>()->isOn());
    EXPECT_FALSE(hidden->get<Box>()->isOn());
    game.drag(found, Vec2{0, 3});
    waitUntilHome(found);
    EXPECT_TRUE(found->object().isActive());
}

TEST_F(TruckSizes, AToyThatIsHeldIntoTheNextRoundIsBuriedAgain) {
    for (auto& mound : truck.mounds) clear(mound);
    auto toy = truck.toys[0];
    for (size_t i = 0; i < 3; i++) {
        game.waitFor([&] { return truck.truck->position().x == 0; }, 3);
        game.drag(truck.crops[i], truck.crates[i]);
        game.wait(0.5f);
    }
    game.press(toy);
    game.waitFor([&] { return truck.shovel->isActive(); }, 5);
    game.lift();
    waitUntilHome(toy);
    EXPECT_EQ(toy->position().x, toy->object().parent()->position().x);
    EXPECT_FALSE(toy->get<Box>()->isOn());
}

TEST_F(TruckSizes, ACropThatIsLoadedWhileTheTruckRollsInRidesAlong) {
    digOutCrops();
    game.waitFor([&] { return truck.truck->position().x < 1.5f; }, 2);
    game.drag(truck.crops[0], truck.crates[0]);
    game.waitFor([&] { return truck.crates[0]->content->isWorking(); }, 1);
    game.wait(4);
    EXPECT_NEAR(truck.crops[0]->object().turn(), 0, 0.001f) << "upright for the next round";
    EXPECT_FALSE(truck.hand->object().isActive()) << "the child needs no hint any more";
}

TEST_F(TruckSizes, OneHandShowsWhatComesNext) {
    for (int i = 0; i < 20; i++) {
        game.wait(1);
        ASSERT_FALSE(truck.hand->object().isShown()) << "the other hand shows how to dig";
    }
    dig(truck.mounds[0]);
    game.waitFor([&] { return truck.hand->object().isShown(); }, 7);
    EXPECT_EQ(truck.hand->thing, truck.shovel);
    digOutCrops();
    game.waitFor([&] { return truck.hand->object().isShown(); }, 7);
    EXPECT_TRUE(truck.hand->thing->get<Crop>());
}

TEST_F(TruckSizes, FriendsWatchAndAnswer) {
    auto dovar = findObject("Dovar")->get<Animator>();
    game.drag(truck.shovel, Vec2{0, -3});
    EXPECT_EQ(dovar->state(), "happy");
    game.wait(3);
    game.drag(truck.shovel, Vec2{0, 3});
    EXPECT_EQ(dovar->state(), "no");
    game.tap(dovar);
    EXPECT_EQ(dovar->state(), "giggle");
}

TEST(TruckSizesAtRandom, AnyChildCanPlayIt) { childPlays("TruckSizes", 600); }

}  // namespace truck_sizes
