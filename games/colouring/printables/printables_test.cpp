/*
 * Plays the picture book through its cards, arrows and tools, and judges the result by one canvas
 * pixel, the name of the page and the stickers on it. The waits belong to the test, since a turn
 * needs time before the next tap counts.
 */
#include "games/colouring/printables/printables.h"

#include <gtest/gtest.h>

#include "engine/palette.h"
#include "engine/play.h"

namespace printables {

namespace {

TEST(Printables, APageIsFoundAsItWasLeftHoweverTheBookIsTurned) {
    Play game("Printables");
    game.wait(0.4f);
    auto cards = game.all<PageCard>();
    ASSERT_EQ(cards.size(), 12u);
    std::string first = cards.front()->page.name, last = cards.back()->page.name;
    game.tap(cards.front());
    auto& pad = *PaintBoxPad::instance;
    auto turn = [&](const char* arrow) {
        game.tap(findObject(arrow));
        game.wait(0.7f);
    };
    // Both tests read this one pixel, which lies under the stroke from {-3, 2} to {2, 2}.
    auto paint = [&] { return pad.sheet->canvas->seenTexture.at(960, 495); };

    game.tap(pad.box->colourButton.at(3));
    game.drag(Vec2{-3, 2}, Vec2{2, 2});
    game.tap(findObject("StickerTool"));
    game.tap(findObject("Sticker1"));
    game.tap(findObject("ColourTool"));
    // The sticker tool was in use in between, so the colour is chosen again and later strokes
    // paint.
    game.tap(pad.box->colourButton.at(3));
    EXPECT_EQ(paint(), Pixel::of(colour("leaf")));

    game.tap(findObject("PageBack"));
    game.tap(findObject("PageBack"));  // too early
    game.wait(0.7f);
    // One step back from the first page leads round to the last. Had the second tap counted, the
    // page before that would be open.
    EXPECT_EQ(pad.sheet->page.name, last);
    EXPECT_EQ(paint().a, 0);
    EXPECT_TRUE(pad.stickersOnPage().empty());
    game.drag(Vec2{-3, 2}, Vec2{2, 2});
    EXPECT_EQ(paint(), Pixel::of(colour("leaf"))) << "the brush is still the same";

    turn("PageOn");
    EXPECT_EQ(pad.sheet->page.name, first);
    EXPECT_EQ(paint(), Pixel::of(colour("leaf")));
    ASSERT_EQ(pad.stickersOnPage().size(), 1u);
    // The stroke starts exactly on the sticker, where a drag would be most likely to take it
    // along.
    Vec2 place = pad.stickersOnPage()[0]->position();
    game.drag(place, place + Vec2{2, 0});
    EXPECT_EQ(pad.stickersOnPage()[0]->position(), place) << "a brush moves no sticker";

    game.tap(findObject("PagesButton"));
    game.wait(0.3f);
    game.tap(cards.front());
    EXPECT_EQ(paint(), Pixel::of(colour("leaf"))) << "from the menu, too";
    EXPECT_EQ(pad.stickersOnPage().size(), 1u);
}

TEST(Printables, PaintingGoesOnWhenThePageIsTurnedRightAfterAPicture) {
    Play game("Printables");
    game.wait(0.4f);
    game.tap(game.all<PageCard>().front());
    auto& pad = *PaintBoxPad::instance;
    game.tap(findObject("CameraButton"));
    game.tap(findObject("NotNow"));
    game.wait(0.7f);
    game.tap(findObject("PageOn"));
    // Painting starts only after the turn has had ample time to end.
    game.wait(1.5f);
    game.drag(Vec2{-3, 2}, Vec2{2, 2});
    EXPECT_GT(pad.sheet->canvas->seenTexture.at(960, 495).a, 0);
}

TEST(Printables, AnyChildCanPlayIt) { childPlays("Printables", 300); }

}  // namespace

}  // namespace printables
