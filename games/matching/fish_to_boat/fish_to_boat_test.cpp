/*
 * Plays the boat scene with drags on fish as they swim by. A shared fixture waits for a suitable
 * fish and fills boats with it. The tests cover a whole game with its ending, the order in which
 * fitting fish come, drops on the flag, a hold that lasts too long, and leaving the scene with a
 * fish in the hand.
 */
#include "games/matching/fish_to_boat/fish_to_boat.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/particles.h"
#include "engine/play.h"

namespace fish_to_boat {

// The order of the members matters: sea refers to an object of the scene, so game has to be built
// first.
struct FishToBoat : testing::Test {
    Play game{"FishToBoat"};
    FishToBoatGame& sea = *game.first<FishToBoatGame>();

    /// Waits until a fish swims by that fits a boat, or does not.
    Ref<Fish> fishFor(Ref<Boat> boat, bool fits = true) {
        Ref<Fish> found;
        game.waitFor([&] {
            // Takes a fish only near the middle of the screen and with its box on, which leaves
            // out those that are escaping or have landed.
            for (auto& one : game.all<Fish>())
                if ((one->colour == boat->colour) == fits && one->get<Box>()->isOn() && std::abs(one->position().x) < 5)
                    return found = one, true;
            return false;
        });
        return found;
    }
    void fill(Ref<Boat> boat) {
        while (!boat->isFull()) {
            int before = boat->landed;
            game.drag(fishFor(boat), boat);
            // The count is right as soon as the drag ends, because the boat counts a fish before
            // it jumps.
            EXPECT_EQ(boat->landed, before + 1);
        }
    }
    static bool isAway(const Ref<Boat>& boat) { return std::abs(boat->position().x) > 19.9f; }
};

TEST_F(FishToBoat, PlaysToItsReward) {
    game.tap(Vec2{-2.4f, -1});  // an impatient child taps the boat that is still coming
    auto escaped = fishFor(sea.boats[0], false);
    game.drag(escaped, sea.boats[0]);
    EXPECT_EQ(sea.boats[0]->landed, 0);
    EXPECT_EQ(sea.boats[0]->sailor->animator->state(), "no");
    // The reference turns null when the fish is destroyed at the end of its swim.
    game.waitFor([&] { return !escaped; }, 10);  // it swims away and cannot be caught again

    fill(sea.boats[0]);
    EXPECT_LT(drawPlace(*sea.boats[0]->get<Sprite>()), drawPlace(*findObject("Success")->get<Particles>())) << "stars are seen";
    game.waitFor([&] { return isAway(sea.boats[0]); }, 4);
    auto late = fishFor(sea.boats[0]);
    // Here the first boat used to wait. The colour fits, but there is nothing left to take the
    // fish.
    game.drag(late, Vec2{-2.42f, 0});
    EXPECT_FALSE(late->isDropped) << "its boat has gone";
    fill(sea.boats[1]);
    game.waitFor([&] { return sea.endCircle->isShown(); });
    EXPECT_GT(sea.boats[1]->position().x, sea.boats[1]->place) << "it sails off at once";
    game.wait(1.4f);
    auto sailor = sea.boats[1]->sailor->object().getBelow<Figure>();
    EXPECT_TRUE(mainCamera()->view().holds(sailor->faceArea().max)) << "and is seen until the circle has closed";
    game.waitFor("MiniGame");
}

TEST_F(FishToBoat, EachBoatIsSureOfItsFishAndLeavesOnceWhenTheLastHasLanded) {
    std::vector<Colour> came;
    game.waitFor([&] {
        // Adds at most one colour per check and takes the last fish in the list as the newest.
        // Nineteen are needed to reach number 18 below.
        if (static_cast<int>(came.size()) < sea.fishCount) came.push_back(game.all<Fish>().back()->colour);
        return came.size() == 19;
    });
    for (int i : {0, 5, 10, 15}) EXPECT_EQ(came[i], sea.boats[0]->colour) << i;
    for (int i : {6, 12, 18}) EXPECT_EQ(came[i], sea.boats[1]->colour) << i;

    while (sea.boats[0]->landed < 2) game.drag(fishFor(sea.boats[0]), sea.boats[0]);
    auto caught = fishFor(sea.boats[0]);
    // With two on board, these copies are the third and the fourth. They are set down by hand so
    // that the second drag can follow before the first jump has ended.
    auto third = copyAt(caught, {-4, -2.5f}), fourth = copyAt(caught, {0, -2.5f});
    game.drag(third, sea.boats[0]);
    game.drag(fourth, sea.boats[0]);  // while the third is still in the air
    game.wait(2);
    // Both jumps are over by now, and a boat that left twice would have made this 2.
    EXPECT_EQ(sea.boatsGone, 1);
}

TEST_F(FishToBoat, AFishThatIsBroughtToTheFlagIsTakenOnBoard) {
    for (auto& boat : sea.boats) {
        auto fish = fishFor(boat);
        // The sail starts below and swings up after the boat has arrived, so the flag can only be
        // aimed at once it is high.
        game.waitFor([&] { return boat->sail->position().y > 1; }, 5);
        game.drag(fish, boat->sail->object().child("Mark")->position() - Vec2{0.5f, 0});
        EXPECT_EQ(boat->landed, 1);
    }
}

TEST_F(FishToBoat, AFishEscapesForGoodAlsoFromAHandThatRests) {
    Ref<Fish> fish;
    // From -4 there are 24 left to swim, or 6 seconds at pace 4. The fish therefore still exists
    // after the five seconds below, and its box can be read.
    game.waitFor([&] { return fish = fishFor(sea.boats[0]), fish->position().x < -4; });
    game.press(fish);
    // The finger is not lifted in this time, so the hold has to end by itself and the escape has
    // to begin.
    game.wait(5);
    game.lift();
    EXPECT_FALSE(fish->get<Box>()->isOn());
}

TEST_F(FishToBoat, CanBeLeftWithAFishInTheHand) {
    game.press(fishFor(sea.boats[0]));
    openScene("ShapeClock");
    game.waitFor("ShapeClock");
    // The hold must end together with the scene, or the next one would start with something still
    // held.
    EXPECT_FALSE(Drag::isAnyHeld());
}

TEST(FishToBoatAtRandom, AnyChildCanPlayIt) { childPlays("FishToBoat", 600); }

}  // namespace fish_to_boat
