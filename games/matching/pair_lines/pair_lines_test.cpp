/*
 * Plays the line game with a simulated finger and reads the manager's state between moves. One
 * test draws a wrong line, then the right ones through all levels until the first level returns.
 * Another joins a second pair while the first is still meeting. The last two leave the scene with
 * a line in the hand and let a simulated child play.
 */
#include "games/matching/pair_lines/pair_lines.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace pair_lines {

// Takes the first shown partner whose id matches; with fits = false, the first shown one whose id
// differs, which serves as a wrong target. Null if the level shows none of that kind.
Ref<Partner> partnerOf(const PairLinesGame& game, const Ref<Partner>& one, bool fits = true) {
    for (auto& other : game.partners)
        if (other->object().isShown() && (other->id == one->id) == fits) return other;
    return nullptr;
}

TEST(PairLines, GoesOnFromLevelToLevel) {
    Play game("PairLines");
    auto& pairs = *game.first<PairLinesGame>();
    int levels = static_cast<int>(pairs.levels.size());
    ASSERT_GE(levels, 8);
    game.wait(1);
    auto first = pairs.things[0];
    Vec2 home = first->position();
    game.drag(first, partnerOf(pairs, first, false));
    EXPECT_TRUE(first->hasEnded);
    if (pairs.things.size() > 1) {
        game.press(pairs.things.back());  // impatient: the old line is still being erased
        game.lift();
    }
    game.wait(1);
    EXPECT_EQ(first->position(), home) << "a picture whose line went wrong stays";
    EXPECT_TRUE(pairs.line->points.empty());

    for (int level = 0; level < levels; level++) {
        EXPECT_EQ(pairs.levelIndex, level);
        game.wait(1);
        // Loops over a copy, because the game can refill its own row when the last pair brings on
        // the next level.
        for (auto& one : PairLinesGame::Row(pairs.things)) {
            Vec2 foot = one->position() - Vec2{0, one->size().y * 0.45f};
            EXPECT_EQ(touchableAt(foot), one->objectPointer()) << "all of a picture can be touched";
            int before = pairs.pairsGone;
            game.drag(one, partnerOf(pairs, one));
            // Either change ends the wait, so a pair that finishes the level counts too.
            game.waitFor([&] { return pairs.pairsGone != before || pairs.levelIndex != level; });
            game.wait(0.2f);
        }
    }
    EXPECT_EQ(pairs.levelIndex, 0) << "after the last level the first one comes again";
}

TEST(PairLines, GoesOnWhileTwoMeet) {
    Play game("PairLines");
    auto& pairs = *game.first<PairLinesGame>();
    auto three = [&] { return pairs.things.size() == 3 && pairs.things[0]->object().localScale().x == 1; };
    while (!three()) {  // past the levels with one picture
        auto one = pairs.things[0];
        // Draws only once the picture has its full size and its box is on; otherwise the loop just
        // waits another half second.
        if (one->object().localScale().x == 1 && one->get<Box>()->isOn()) game.drag(one, partnerOf(pairs, one));
        game.wait(0.5f);
    }
    game.wait(0.5f);
    auto first = pairs.things[0], second = pairs.things[1];
    game.press(first);
    game.moveTo(partnerOf(pairs, first));
    EXPECT_GT(pairs.line->points.size(), 20u) << "the picture hops over ten at a time, however quick the finger was";
    game.lift();
    game.waitFor([&] { return first->isJoined; });
    game.drag(second, partnerOf(pairs, second));
    EXPECT_TRUE(second->reached);
    EXPECT_EQ(pairs.pairsGone, 0) << "the first two are still there";
    game.waitFor([&] { return pairs.pairsGone == 2; });
    for (auto& one : {first, second}) EXPECT_FALSE(one->object().isShown()) << "those who have met have left together";
}

TEST(PairLines, CanBeLeftWithALineInTheHand) {
    Play game("PairLines");
    game.wait(1);
    game.press(game.first<PairLinesGame>()->things[0]);
    openScene("MiniGame");
    game.waitFor("MiniGame");
}

TEST(PairLines, AnyChildCanPlayIt) { childPlays("PairLines", 600); }

}  // namespace pair_lines
