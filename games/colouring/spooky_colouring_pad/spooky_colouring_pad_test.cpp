#include "games/colouring/spooky_colouring_pad/spooky_colouring_pad.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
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
    Ref<Object> early = &game.all<PaperPuppet>().front()->object();
    Vec2 drawn = early->localPosition();
    game.drag(boundsOf(*early).middle(), boundsOf(*early).middle() - Vec2{0, 1});
    game.wait(2.5f);
    auto farThings = [&] { return findObject("Paint")->get<Sprite>()->colour.a; };
    float dark = farThings();
    std::vector<Ref<Object>> guests;
    for (auto& one : game.all<PaperPuppet>())
        if (mainCamera()->view().holds(boundsOf(one->object()).middle())) guests.push_back(&one->object());
    ASSERT_GT(guests.size(), 4u);
    Vec2 home = guests[2]->localPosition();
    game.drag(guests[2], Vec2{1, 1});
    game.wait(3.6f);
    EXPECT_LT(distance(guests[2]->localPosition(), home), 0.01f) << "it has danced, and is where it was drawn";
    EXPECT_GT(farThings(), dark);
    for (auto& one : guests) {
        if (one == guests[2]) continue;
        game.tap(boundsOf(*one).middle());
        game.wait(one == guests[3] ? 0.6f : 3.2f);  // once the next one cannot wait
    }
    game.wait(2);
    EXPECT_EQ(findObject("Lights")->get<Visual>()->colour.a, 1) << "all are awake: there is a ball";
    game.wait(2);
    EXPECT_LT(distance(early->localPosition(), drawn), 0.01f) << "moved before the host came";
    for (size_t i : {3u, 5u, 2u, 4u}) {
        game.tap(boundsOf(*guests[i]).middle());
        game.wait(0.5f);
        EXPECT_TRUE(std::ranges::all_of(guests, [](auto& one) { return motion::isAnyRunning(one); })) << "all do the same";
        game.wait(1.4f);
    }
    game.wait(1);
    game.tap(findObject("GoOnPainting"));
    game.wait(2);
    EXPECT_FALSE(PaintBoxPad::instance->show->isOn());
}

TEST(SpookyColouringPad, AnyChildCanPlayIt) { childPlays("SpookyColouringPad", 300); }

}  // namespace

}  // namespace spooky_colouring_pad
