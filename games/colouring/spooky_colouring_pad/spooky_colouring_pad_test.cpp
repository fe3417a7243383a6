#include "games/colouring/spooky_colouring_pad/spooky_colouring_pad.h"

#include <gtest/gtest.h>

#include <map>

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
    std::map<Object*, Vec2> places;
    for (auto& one : game.all<PaperPuppet>()) places[&one->object()] = one->object().localPosition();
    game.wait(7);
    auto stage = findObject("Stage");
    std::vector<Ref<Object>> guests;
    for (auto& one : stage->allBelow<PaperPuppet>())
        if (Ref<Object> who = &one->object(); who->parent() == stage) guests.push_back(who);  // all others stay in the picture
    EXPECT_GT(guests.size(), 4u);
    game.drag(guests[0], guests[0]->position() + Vec2{1, 3});
    game.waitFor([&] { return guests[0]->parent() != stage; });
    game.wait(0.2f);
    Vec2 onTheWay = boundsOf(*guests[0]).middle();
    game.drag(onTheWay, onTheWay + Vec2{2, -2});
    game.wait(0.7f);
    EXPECT_LT(distance(guests[0]->localPosition(), places[guests[0].get()]), 0.01f) << "no finger catches it on its way";
    for (auto& one : guests) {
        game.tap(one);
        game.wait(one == guests[2] ? 0.6f : 3.4f);  // once the next one cannot wait
    }
    game.wait(3);
    for (auto& one : guests) EXPECT_NE(one->parent(), stage) << one->name << " has jumped back into the picture";
    EXPECT_EQ(findObject("Paint")->get<Sprite>()->colour.a, 1) << "all are back: there is a ball in it";
    for (size_t i : {1u, 5u, 2u, 4u}) {
        game.tap(guests[i]);
        game.wait(1.2f);
    }
    game.wait(1);
    game.tap(findObject("GoOnPainting"));
    game.wait(2);
    EXPECT_FALSE(PaintBoxPad::instance->show->isOn());
}

TEST(SpookyColouringPad, AnyChildCanPlayIt) { childPlays("SpookyColouringPad", 300); }

}  // namespace

}  // namespace spooky_colouring_pad
