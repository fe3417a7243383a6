#include "games/colouring/spooky_colouring_pad/spooky_colouring_pad.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/palette.h"
#include "engine/play.h"
#include "games/colouring/pads/colour_page.h"
#include "games/colouring/pads/living_page.h"

namespace spooky_colouring_pad {

namespace {

TEST(SpookyColouringPad, PaintsAndKeepsItsOwnPages) {
    Play game("SpookyColouringPad");
    game.wait(0.4f);
    auto cards = game.all<PageCard>();
    EXPECT_EQ(cards.size(), 13u) << "with the blank one";
    game.tap(cards.at(2));
    auto& pad = *PaintBoxPad::instance;
    auto isBrushesOut = [&] { return pad.box->drawer->localPosition().x < -1; };
    game.wait(0.6f);
    EXPECT_TRUE(isBrushesOut());

    game.tap(pad.box->colourButton.at(1));
    game.drag(Vec2{0, 2}, Vec2{2, 2});
    EXPECT_EQ(pad.colouringArea->seenTexture.at(960, 495), Pixel::of(colour("apricot"))) << "whatever lies on the pan";
    game.wait(0.6f);
    EXPECT_FALSE(isBrushesOut());

    game.tap(findObject("MoreTools"));
    game.tap(findObject("NewSheetButton"));
    game.wait(1.2f);
    EXPECT_EQ(pad.colouringArea->seenTexture.at(960, 495).a, 0);
    EXPECT_TRUE(isBrushesOut());
    EXPECT_EQ(PictureGallery::instance->allImage.size(), 1u) << "in the gallery of all pads";
}

TEST(SpookyColouringPad, PlaysWithAColouredPageAtMidnight) {
    Play game("SpookyColouringPad");
    game.wait(0.4f);
    game.tap(game.all<PageCard>().at(3));
    colourPage(game, "Colour4", "Colour3", thingsOnOpenPage());
    game.tap(findObject("ShowButton"));
    game.waitFor([&] { return game.first<PaperPuppet>() != nullptr; });
    game.wait(0.5f);
    std::vector<Ref<Object>> guests;
    for (auto& one : game.all<PaperPuppet>()) guests.push_back(&one->object());
    game.drag(boundsOf(*guests[0]).middle(), boundsOf(*guests[0]).middle() - Vec2{0, 1});  // before the host has come
    steerToAll(game);  // the guests, and sweets for all of them
    game.waitFor([] { return findObject("Night")->get<Visual>()->colour.a == 1; }, 4);
    game.wait(2);
    std::erase_if(guests, [](auto& one) { return !one->isShown(); });
    for (auto& leader : guests) {
        game.tap(boundsOf(*leader).middle());
        game.wait(1.1f);
        for (auto& one : guests)
            EXPECT_TRUE(motion::isAnyRunning(one)) << one->name << " does not do what " << leader->name << " does";
        game.wait(1.2f);
    }
    game.tap(findObject("GoOnPainting"));
    for (auto& guest : guests) game.tap(boundsOf(*guest).middle());  // while they go home
    game.wait(2);
    EXPECT_FALSE(PaintBoxPad::instance->show->isOn());
}

TEST(SpookyColouringPad, AnyChildCanPlayIt) { childPlays("SpookyColouringPad", 300); }

}  // namespace

}  // namespace spooky_colouring_pad
