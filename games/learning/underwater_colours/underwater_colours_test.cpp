#include "games/learning/underwater_colours/underwater_colours.h"

#include <gtest/gtest.h>

#include "engine/play.h"
#include "engine/test_sight.h"

namespace underwater_colours {

struct UnderwaterColours : testing::Test {
    Play game{"UnderwaterColours"};
    UnderwaterColoursGame& sea = *game.first<UnderwaterColoursGame>();

    Ref<DivingBoat> boatOf(const Ref<Fish>& fish) {
        for (auto& boat : game.all<DivingBoat>())
            if (boat->colour == fish->colour) return boat;
        return nullptr;
    }
    void waitForShoal() {
        game.waitFor([&] { return !sea.shoal.empty() && sea.shoal[0]->get<Box>()->isOn(); });
    }
    /// Those of the shoal that find a friend.
    std::vector<Ref<Fish>> wanted() {
        auto shoal = sea.shoal;
        std::erase_if(shoal, [&](auto& fish) { return !boatOf(fish); });
        return shoal;
    }
};

TEST_F(UnderwaterColours, PlaysToItsReward) {
    game.tap(Vec2{0, 0});  // an impatient child, long before the fish
    for (int shoal = 1; shoal <= 3; shoal++) {
        waitForShoal();
        EXPECT_EQ(sea.shoal.size(), sea.fishPlaces.size());
        auto fitting = wanted();
        EXPECT_EQ(static_cast<int>(fitting.size()), sea.wantedCount);
        if (shoal == 1) {
            auto fish = fitting[0];
            Vec2 home = fish->position();
            auto other = boatOf(fish) == game.all<DivingBoat>()[0] ? game.all<DivingBoat>()[1] : game.all<DivingBoat>()[0];
            game.drag(fish, other->position());
            game.waitFor([&] { return !fish->isMoving && distance(fish->position(), home) < 0.001f; }, 3);
            EXPECT_EQ(sea.dropCount, 0) << "a fish in the boat of another colour swims home";
        }
        for (auto& fish : fitting) game.drag(fish, boatOf(fish)->position());
        game.wait(0.1f);
        EXPECT_EQ(sea.roundCount, shoal);
    }
    game.waitFor("MiniGame");
}

TEST_F(UnderwaterColours, TheSubmarineBringsTheFriends) {
    game.waitFor([&] { return sea.character1->position().x > -9; });
    EXPECT_LT(sea.submarine->position().x, -9) << "it has passed by, and they come from there";
}

TEST_F(UnderwaterColours, FishWaitUntilTheirPlaceIsReached) {
    game.waitFor([&] { return !sea.shoal.empty() && sea.shoal[0]->position().x < 6; });
    for (auto& fish : sea.shoal) EXPECT_FALSE(fish->get<Box>()->isOn());
    waitForShoal();
    for (auto& fish : sea.shoal) EXPECT_EQ(fish->homePlace, fish->position());
}

TEST_F(UnderwaterColours, EveryChildTellsTheColoursApart) { EXPECT_GT(leastDifference(sea.colours), toldApart); }

TEST(UnderwaterColoursAtRandom, AnyChildCanPlayIt) { childPlays("UnderwaterColours", 600); }

}  // namespace underwater_colours
