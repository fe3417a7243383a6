/*
 * Plays the dress scene with simulated taps and drags, and reads the state of the game to see what
 * they did. The first test goes all the way to the reward, with a wrong move at the start. The
 * second changes the screen width while a tool is in the air, and the last leaves the playing to
 * childPlays.
 */
#include "games/matching/dress_sort/dress_sort.h"

#include <gtest/gtest.h>

#include "engine/play.h"
#include "engine/test_sight.h"

namespace dress_sort {

// Passes over items that are dropped or whose box is off. It gives null when none is left, so the
// tests wait for a result before they drag.
Ref<SewingItem> itemFor(Play& game, const Colour& colour) {
    for (auto& item : game.all<SewingItem>())
        if (!item->isDropped && item->get<Box>()->isOn() && item->sprite()->colour == colour) return item;
    return nullptr;
}

TEST(DressSort, PlaysToItsReward) {
    Play game("DressSort");
    auto& tailor = *game.first<DressSortGame>();
    EXPECT_GT(leastDifference(tailor.colours), toldApart);
    game.waitFor([&] { return game.all<SewingItem>().size() == 4; });
    // Four scissors are dealt for two dresses, and the last two must match neither.
    for (int decoy : {2, 3})
        for (auto& dress : tailor.dresses) EXPECT_FALSE(tailor.scissors[decoy]->sprite()->colour == dress->colour);

    auto scissors = itemFor(game, tailor.dresses[0]->colour);
    Vec2 home = scissors->position();
    game.tap(scissors);  // an impatient tap
    game.wait(1);
    game.drag(scissors, tailor.dresses[1]);
    game.waitFor([&] { return !scissors->isMoving && distance(scissors->position(), home) < 0.001f; }, 3);
    EXPECT_EQ(tailor.dresses[1]->received, 0) << "a dress takes nothing of another colour";

    // Both dresses get one item in each of the six passes, the second drag straight after the
    // first.
    for (int pair = 0; pair < 6; pair++)
        for (auto& dress : tailor.dresses) {
            int had = dress->received;
            game.waitFor([&] { return itemFor(game, dress->colour) != nullptr; });
            auto item = itemFor(game, dress->colour);
            game.drag(item, dress);
            EXPECT_EQ(dress->received, had + 1) << "also right after another one";
        }
    game.waitFor("MiniGame");
}

TEST(DressSort, ScissorsThatHopWhenAPhoneIsFoldedLandInTheTray) {
    Play game("DressSort", [] { setScreenWidth(1440); });
    auto& scissors = game.first<DressSortGame>()->scissors[0];
    game.waitFor([&] { return game.all<SewingItem>().size() == 4; });
    game.wait(0.5f);
    Vec2 place = scissors->object().localPosition();
    // The width changes 0.15 seconds after the tap, out and then back, and the local place must be
    // the same both times.
    for (float width : {2400, 1440}) {
        game.tap(scissors);
        game.wait(0.15f);
        ASSERT_GT(distance(scissors->object().localPosition(), place), 0.1f) << "it is in the air";
        setScreenWidth(width);
        game.wait(2);
        EXPECT_LT(distance(scissors->object().localPosition(), place), 0.01f) << width;
    }
}

TEST(DressSort, AnyChildCanPlayIt) { childPlays("DressSort", 600); }

}  // namespace dress_sort
