#include "games/colouring/printables/printables.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/palette.h"
#include "engine/play.h"
#include "games/colouring/pads/colour_page.h"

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
    auto turn = [&](const char* corner) {
        game.tap(findObject(corner));
        game.wait(0.7f);
    };
    auto paint = [&] { return pad.colouringArea->seenTexture.at(960, 495); };

    game.tap(pad.box->colourButton.at(3));
    game.drag(Vec2{0, 2}, Vec2{2, 2});
    game.tap(findObject("MoreTools"));
    game.tap(findObject("StickerTool"));
    game.tap(findObject("Sticker1"));
    game.tap(findObject("ColourTool"));
    game.tap(pad.box->colourButton.at(3));
    EXPECT_EQ(paint(), Pixel::of(colour("leaf")));

    game.tap(findObject("PageBack"));
    game.tap(findObject("PageBack"));  // too early
    game.wait(0.7f);
    EXPECT_EQ(pad.openPage(), last);
    EXPECT_EQ(paint().a, 0);
    EXPECT_TRUE(pad.stickerHolder.empty());
    game.drag(Vec2{0, 2}, Vec2{2, 2});
    EXPECT_EQ(paint(), Pixel::of(colour("leaf"))) << "the brush is still the same";

    turn("PageOn");
    EXPECT_EQ(pad.openPage(), first);
    EXPECT_EQ(paint(), Pixel::of(colour("leaf")));
    ASSERT_EQ(pad.stickerHolder.size(), 1u);
    Vec2 place = pad.stickerHolder[0]->position();
    game.drag(place, place + Vec2{2, 0});
    EXPECT_EQ(pad.stickerHolder[0]->position(), place) << "a brush moves no sticker";
}

TEST(Printables, PaintingGoesOnWhenThePageIsTurnedRightAfterAPicture) {
    Play game("Printables");
    game.wait(0.4f);
    game.tap(game.all<PageCard>().front());
    auto& pad = *PaintBoxPad::instance;
    game.tap(findObject("MoreTools"));
    game.tap(findObject("CameraButton"));
    game.tap(findObject("NotNow"));
    game.wait(0.7f);
    game.tap(findObject("PageOn"));
    game.wait(1.5f);
    game.drag(Vec2{0, 2}, Vec2{2, 2});
    EXPECT_GT(pad.colouringArea->seenTexture.at(960, 495).a, 0);
}

TEST(Printables, PlaysWithAPageAsAKite) {
    Play game("Printables");
    game.wait(0.4f);
    game.tap(game.all<PageCard>().at(4));
    colourPage(game, "Colour4", "Colour3", thingsOnOpenPage());
    Vec2 showButton = findObject("ShowButton")->position();
    game.tap(showButton);
    game.wait(0.2f);
    game.tap(showButton);  // an impatient child; the way back is there now
    game.wait(4);
    auto kite = findObject("Kite");
    auto cutting = findObject("Cutting");
    game.press(Vec2{0, 0});
    for (Vec2 to : {cutting->position(), Vec2{-5, 0}, Vec2{0, 3}, Vec2{5, 0}, Vec2{4, 4.5f}}) {
        game.moveTo(to);
        game.wait(1.2f);
    }
    EXPECT_GT(kite->position().x, 1);
    EXPECT_LT(cutting->position().y, kite->position().y) << "it hangs on the tail now";
    EXPECT_GT(findObject("Dinosaur")->position().y, -3.8f) << "a strong wind lifts the small dinosaur";
    for (Vec2 to : {Vec2{8, 2}, Vec2{5.4f, 3}, Vec2{-2.4f, 3}, Vec2{-5.4f, 2}, Vec2{-8, 1}, Vec2{-3, 1}}) {
        if (!mainCamera()->view().holds(to)) continue;
        game.moveTo(to);
        game.wait(0.9f);
    }
    for (Vec2 to : {Vec2{0, 2}, Vec2{4, 1}, Vec2{8, 2}, Vec2{4, 3}, Vec2{0, 1}, Vec2{-4, 2}, Vec2{-8, 1}}) {
        if (!mainCamera()->view().holds(to)) continue;
        game.moveTo(to);
        game.wait(0.8f);
    }
    game.lift();
    EXPECT_GT(findObject("Rainbow")->localScale().x, 0.9f) << "flowers have opened all over the meadow";
    game.wait(3.5f);
    EXPECT_LT(cutting->position().y, kite->position().y - 2) << "it sits on one of them";
    game.tap(findObject("GoOnPainting"));
    game.wait(2);
    EXPECT_FALSE(PaintBoxPad::instance->show->isOn());
}

TEST(Printables, AnyChildCanPlayIt) { childPlays("Printables", 300); }

}  // namespace

}  // namespace printables
