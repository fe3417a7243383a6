/*
 * Plays the game through simulated taps and strokes and checks what it keeps count of. choose()
 * opens a picture from the menu, and paint() then completes it the way a careful child would, one
 * paint after another. The tests build on these two to follow the end buttons, the arrows, quick
 * strokes and painting over.
 */
#include "games/colouring/pixel_art/pixel_art.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace pixel_art {

Ref<PixelArtGame> choose(Play& play, size_t picture) {
    play.wait(0.1f);
    auto game = play.first<PixelArtGame>();
    play.tap(game->menuEntries->child(picture));
    return game;
}

/// Takes each paint and slides over all rows, from side to side, wherever blocks are to have that colour.
void paint(Play& play, PixelArtGame& game) {
    // Collects the blocks for one paint in rising order, then covers each unbroken run in a row
    // with one stroke. Blocks that already have the colour are included, which does no harm, as
    // the same paint changes nothing.
    for (size_t colour = 0; colour < game.colourList.size(); colour++) {
        std::vector<int> missing;
        for (int i = 0; i < game.blockCount; i++)
            if (game.isThere(i) && game.wanted[static_cast<size_t>(i)] == game.colourList[colour]) missing.push_back(i);
        if (missing.empty()) continue;
        play.tap(game.paintButtons->child(colour)->child(0));
        for (size_t i = 0; i < missing.size(); i++) {
            play.press(game.blockAt(missing[i]));
            // Extends the run while indices follow each other and no new row of 8 begins. From 13,
            // 14, 15, 16 the stroke goes from 13 to 15, and 16 gets one of its own.
            size_t last = i;
            while (last + 1 < missing.size() && missing[last + 1] == missing[last] + 1 && missing[last + 1] % 8 != 0) last++;
            if (last > i) play.moveTo(game.blockAt(missing[last]));
            // The loop's own increment then goes on to the first block after the run.
            i = last;
            play.lift();
        }
    }
}

TEST(PixelArt, PlaysThreePicturesToItsReward) {
    Play play("PixelArt");
    auto& game = *choose(play, 0);
    // With 8 columns, 56 to 63 is the eighth row from the bottom. It holds places without a block,
    // which the stroke has to pass without showing them.
    play.drag(game.blockAt(56)->position(), game.blockAt(63)->position());  // over the background, too
    EXPECT_FALSE(game.blockAt(56)->object().isShown());
    paint(play, game);
    ASSERT_TRUE(game.isResting);
    play.waitFor([&] { return !game.areButtonsLocked; }, 3);
    play.wait(2);
    play.tap(game.buttons->child(1)->child(0));
    EXPECT_EQ(game.levelId, 1);
    paint(play, game);
    play.waitFor([&] { return !game.areButtonsLocked; }, 3);
    // One back from picture 1. Painting picture 0 again makes it the third one finished, which
    // brings the reward.
    play.tap(findObject("Left"));
    EXPECT_EQ(game.levelId, 0) << "the arrows work beside the end buttons";
    EXPECT_TRUE(game.areButtonsLocked) << "and put them away";
    paint(play, game);
    play.waitFor("MiniGame");
}

TEST(PixelArt, AgainIsTheSamePicture) {
    Play play("PixelArt");
    auto& game = *choose(play, 2);
    paint(play, game);
    play.waitFor([&] { return !game.areButtonsLocked; }, 3);
    play.wait(2);
    play.tap(game.buttons->child(0)->child(0));
    EXPECT_EQ(game.levelId, 2);
}

TEST(PixelArt, AQuickFingerLeavesNoBlockOut) {
    Play play("PixelArt");
    auto& game = *choose(play, 1);
    int before = game.rightCount;
    // The finger jumps along the second row in a single move, so the blocks between are reached
    // only if the game fills in the way.
    play.press(game.blockAt(8));
    play.moveTo(game.blockAt(15));
    play.lift();
    for (int i = 8; i < 16; i++) EXPECT_TRUE(game.blockAt(i)->colour == game.selectedColour) << i;
    EXPECT_EQ(game.rightCount, before) << "in a wrong colour they do not count";
}

TEST(PixelArt, PaintingOverARightBlockTakesItBack) {
    Play play("PixelArt");
    auto& game = *choose(play, 0);
    // The count does not start at zero, because places without a block count as right from the
    // beginning.
    int empty = game.rightCount, yellow = 10;
    ASSERT_TRUE(game.wanted[static_cast<size_t>(yellow)] == game.colourList[0]);
    play.tap(game.blockAt(yellow));
    EXPECT_EQ(game.rightCount, empty + 1);
    play.tap(game.blockAt(yellow));
    EXPECT_EQ(game.rightCount, empty + 1) << "the same paint changes nothing";
    // Another paint on a right block has to lower the count again, back to where it started.
    play.tap(game.paintButtons->child(2)->child(0));
    play.tap(game.blockAt(yellow));
    EXPECT_EQ(game.rightCount, empty);
}

TEST(PixelArt, AnyChildCanPlayIt) { childPlays("PixelArt", 600); }

}  // namespace pixel_art
