/*
 * Opens a page and follows the drawer of brushes: it is out at first, no longer out after a
 * stroke, and out again on a new sheet, which is empty.
 */
#include <gtest/gtest.h>

#include "engine/palette.h"
#include "engine/play.h"
#include "games/colouring/pads/page_menu.h"
#include "games/colouring/pads/paint_box_pad.h"

namespace spooky_colouring_pad {

namespace {

TEST(SpookyColouringPad, PaintsItsOwnPages) {
    Play game("SpookyColouringPad");
    game.wait(0.4f);
    auto cards = game.all<PageCard>();
    EXPECT_EQ(cards.size(), 13u) << "with the blank one";
    game.tap(cards.at(2));
    auto& pad = *PaintBoxPad::instance;
    // The drawer slides, so each check of its place comes after a wait.
    auto isBrushesOut = [&] { return pad.box->drawer->localPosition().x < -1; };
    game.wait(0.6f);
    EXPECT_TRUE(isBrushesOut());

    game.tap(pad.box->colourButton.at(1));
    game.drag(Vec2{-3, 2}, Vec2{2, 2});
    // The pixel lies under the stroke, so it shows the colour just chosen.
    EXPECT_EQ(pad.sheet->canvas->seenTexture.at(960, 495), Pixel::of(colour("apricot"))) << "whatever lies on the pan";
    game.wait(0.6f);
    EXPECT_FALSE(isBrushesOut());

    game.tap(findObject("NewSheetButton"));
    game.wait(1.2f);
    EXPECT_EQ(pad.sheet->canvas->seenTexture.at(960, 495).a, 0);
    EXPECT_TRUE(isBrushesOut());
}

TEST(SpookyColouringPad, AnyChildCanPlayIt) { childPlays("SpookyColouringPad", 300); }

}  // namespace

}  // namespace spooky_colouring_pad
