#include <gtest/gtest.h>

#include <set>

#include "core/back/back_button.h"
#include "core/carousel/carousel.h"
#include "core/game_frame/last_touches.h"
#include "core/game_manager/game_manager.h"
#include "core/pictures/gallery.h"
#include "core/player/constant.h"
#include "engine/camera.h"
#include "engine/files.h"
#include "engine/palette.h"
#include "engine/play.h"
#include "games/colouring/pads/colour_page.h"
#include "games/colouring/pads/page_menu.h"
#include "games/colouring/pads/paint_box_pad.h"

namespace colouring_pad {

namespace {

using Pad = PaintBoxPad;

/// A child at the pad. Pages are found by their names.
class AtThePad : public testing::Test {
protected:
    void openPage(const std::string& page) {
        game.waitFor([&] { return !game.all<PageCard>().empty(); });
        game.wait(0.3f);
        game.tap(cardOf(page));
    }
    Ref<PageCard> cardOf(const std::string& page) const {
        for (auto& card : game.all<PageCard>())
            if (card->page.name == page) return card;
        return nullptr;
    }
    /// Whether a page's card is red there, in shares of its size.
    bool cardShows(const std::string& page, Vec2 place) const {
        Texture card = cardOf(page)->image->picture.texture();
        return card.at(int(card.width() * place.x), int(card.height() * place.y)) == Pixel::of(colour("poppy"));
    }
    void tap(const std::string& name) { game.tap(findObject(name)); }
    /// What lies on the paper at a place of the world.
    Pixel at(Vec2 place) const {
        Vec2 pixel = (place - pad().colouringArea->position()) * 100 + Vec2{960, 390};
        return pad().colouringArea->seenTexture.at(int(pixel.x), int(pixel.y));
    }
    /// How many there are on the way, in small steps.
    size_t colours(Vec2 from, Vec2 to) const {
        std::set<int> found;
        for (; from.x < to.x; from.x += 0.13f)
            if (Pixel one = at(from); one.a == 255) found.insert(one.r << 16 | one.g << 8 | one.b);
        return found.size();
    }
    static Pad& pad() { return *Pad::instance; }
    size_t saved() const { return savedPictures(galleryFolder).size(); }

    Play game{"ColouringPad"};
};

constexpr Vec2 left{-3, 2}, right{3, 2}, middle{0, 2};

TEST_F(AtThePad, PaintsWithEverythingInTheBox) {
    openPage("");
    EXPECT_TRUE(pad().hintArrow->object().isActive());
    game.drag(left, right);
    EXPECT_FALSE(pad().hintArrow->object().isActive());
    EXPECT_EQ(at(middle), Pixel::of(colour("poppy")));

    tap("Colour2");
    game.drag(left, right);
    EXPECT_EQ(at(middle), Pixel::of(colour("sun")));

    tap("MoreTools");
    for (auto tool : {"GlitterTool", "PatternTool"}) {
        tap(tool);
        game.drag(left, right);
        EXPECT_GT(colours(left, right), 1u) << tool;
        for (float x = left.x; x < right.x; x += 0.01f) ASSERT_EQ(at({x, middle.y}).a, 255) << "a gap between two tiles";
    }

    tap("EraserTool");
    game.wait(0.6f);  // until the drawer is out
    tap("12");
    game.drag(left, right);
    EXPECT_EQ(at(middle).a, 0);
    EXPECT_EQ(at(middle + Vec2{0, 0.18f}).a, 255) << "the thin brush rubs less away than was painted";

    tap("ColourTool");
    game.tap(findObject("Colours")->child("Wand"));
    for (int i = 0; i < 12; i++) {
        game.tap(left + Vec2{i * 0.5f, -2});
        EXPECT_EQ(at(left + Vec2{i * 0.5f, -2}), Pixel::of(Constant::PENCOLOR)) << "from its first dot on";
    }
    EXPECT_GT(colours(left + Vec2{0, -2}, right + Vec2{0, -2}), 3u) << "the wand takes another colour at every touch";
}

TEST_F(AtThePad, PaintStaysOnWhatTheFingerBeganOn) {
    openPage("farm");
    game.wait(1);
    Vec2 on, beside;
    for (auto& thing : thingsOnOpenPage()) {
        if (!seenPaper().holds(thing.middle()) || !seenPaper().holds({thing.max.x + 0.5f, thing.middle().y})) continue;
        on = thing.middle();
        beside = {thing.max.x + 0.5f, on.y};
    }
    game.drag(on, beside);
    EXPECT_EQ(at(on).a, 255);
    EXPECT_EQ(at(beside).a, 0);
    game.drag(beside, on);
    EXPECT_EQ(at(beside).a, 255);
    tap("MoreTools");
    tap("EraserTool");
    game.drag(beside, on);
    EXPECT_EQ(at(on).a, 0) << "only the eraser goes everywhere";
}

TEST_F(AtThePad, WhoHasGotMostOfItsColourWakesUp) {
    openPage("farm");
    game.wait(0.6f);
    auto& waking = *pad().waking;
    Rect barn = thingsOnOpenPage().at(2);
    Vec2 roof = barn.middle() + Vec2{0, 0.6f}, edge = barn.middle() - barn.size() * Vec2{0.35f, 0.37f};
    game.drag(roof, roof + Vec2{0.5f, 0});
    EXPECT_EQ(waking.countAwake(), 0);
    EXPECT_EQ(at(edge).a, 0);
    tap("ColourTool");
    game.wait(0.6f);
    tap("44");
    scribble(game, barn);
    game.wait(0.2f);
    EXPECT_EQ(waking.countAwake(), 1);
    EXPECT_EQ(at(edge), Pixel::of(colour("poppy"))) << "the rest came by itself";

    tap("Colour4");
    game.press(roof);
    EXPECT_EQ(waking.countAwake(), 0) << "it lies down under a brush";
    game.moveTo(roof + Vec2{0.3f, 0});
    game.lift();
    EXPECT_EQ(waking.countAwake(), 1);
    game.wait(1.1f);
    EXPECT_FALSE(waking.isStill()) << "nobody is called back from its trick for the picture in the menu";
    tap("PagesButton");
    openPage("farm");
    game.wait(0.6f);
    EXPECT_EQ(waking.countAwake(), 1) << "as it was left";
}

TEST_F(AtThePad, ASecondFingerWakesWhatItColoursAlthoughTheFirstOneHasLeft) {
    constexpr int second = 5;
    openPage("farm");
    game.wait(0.6f);
    tap("ColourTool");
    game.wait(0.6f);
    tap("44");
    Rect barn = thingsOnOpenPage().at(2);
    game.press(Vec2{-0.7f, 2});  // in the sky
    input::fingerDown(second, mainCamera()->toScreen(barn.middle()));
    game.moveTo(middle);
    game.lift();
    for (float y = barn.max.y; y > barn.min.y; y -= 0.3f)
        for (float x : {barn.min.x, barn.max.x}) {
            input::fingerMoved(second, mainCamera()->toScreen({x, y}));
            game.wait(0.05f);
        }
    input::fingerUp(second);
    game.wait(0.1f);
    EXPECT_EQ(pad().waking->countAwake(), 1);
}

TEST_F(AtThePad, StickersStickUntilTheyAreThrownAway) {
    openPage("farm");
    tap("MoreTools");
    tap("StickerTool");
    tap("Sticker0");
    tap("Sticker1");
    game.wait(0.5f);
    auto dara = pad().stickerHolder.at(0), zaz = pad().stickerHolder.at(1);
    game.drag(zaz, left);
    EXPECT_NEAR(distance(zaz->position(), left), 0, 0.1f);
    EXPECT_FALSE(pad().colouringArea->hasPainted);
    game.press(dara);
    EXPECT_TRUE(pad().dustbin->isActive());
    EXPECT_GT(dara->get<Sprite>()->order, zaz->get<Sprite>()->order) << "what is held lies on top";
    game.moveTo(Vec2{6, 4.5f});
    game.lift();
    EXPECT_LT(dara->position().x, seenPaper().max.x) << "not under the tools, where nobody finds it";
    EXPECT_FALSE(pad().dustbin->isActive());
    game.drag(dara, pad().dustbin->position());
    EXPECT_EQ(pad().stickerHolder.size(), 1u);
    EXPECT_FALSE(dara);

    tap("ColourTool");
    game.drag(left, right);
    EXPECT_NEAR(distance(zaz->position(), left), 0, 0.1f) << "the brush paints under it";
    EXPECT_EQ(at(left).a, 255);
}

TEST_F(AtThePad, APageStaysAsItWasLeft) {
    openPage("farm");
    game.drag(Vec2{-0.7f, 2}, right);  // over the sky
    tap("MoreTools");
    tap("StickerTool");
    tap("Sticker4");
    tap("PagesButton");
    EXPECT_TRUE(cardShows("farm", {0.5f, 0.63f})) << "the menu shows it, too";
    openPage("house");
    EXPECT_EQ(at(middle).a, 0);
    constexpr Vec2 onHouse{-1.8f, 2};
    game.drag(onHouse, left);
    for (int tap = 0; tap < 2; tap++) game.tap(game.first<DoubleTapToBack>());  // at once
    game.waitFor([] { return !isOpen("ColouringPad"); });
    GameManager::instance->goToScene("ColouringPad", false);
    game.waitFor("ColouringPad");
    EXPECT_TRUE(cardShows("house", {0.3f, 0.63f}));
    openPage("house");
    EXPECT_EQ(at(onHouse), Pixel::of(colour("poppy")));
    EXPECT_TRUE(pad().stickerHolder.empty());
    tap("PagesButton");
    openPage("farm");
    EXPECT_EQ(at(middle), Pixel::of(colour("poppy")));
    ASSERT_EQ(pad().stickerHolder.size(), 1u);
    EXPECT_EQ(pad().stickerHolder[0]->get<Sprite>()->picture, pad().stickers[4]);
}

TEST_F(AtThePad, PicturesGoIntoTheGallery) {
    openPage("farm");
    game.drag(left, right);
    tap("MoreTools");
    tap("CameraButton");
    tap("NotNow");
    EXPECT_EQ(saved(), 0u);
    game.tap(left + Vec2{0, -2});
    EXPECT_EQ(at(left + Vec2{0, -2}).a, 0) << "right after the panel nothing is painted";
    game.wait(1.1f);
    tap("CameraButton");
    tap("Keep");
    game.wait(1);
    EXPECT_EQ(saved(), 1u);
    EXPECT_FALSE(pad().savePanel->isOpen());

    game.wait(1);
    game.drag(left + Vec2{0, -2}, right + Vec2{0, -2});
    tap("NewSheetButton");
    tap("PagesButton");  // too early
    game.wait(0.5f);
    EXPECT_EQ(at(middle).a, 0);
    EXPECT_EQ(saved(), 2u) << "what a new sheet takes away";
    tap("NewSheetButton");
    game.wait(0.5f);
    EXPECT_EQ(saved(), 2u) << "but not an empty one";
    tap("AlbumButton");
    EXPECT_TRUE(PictureGallery::instance->wall->isActive());
    EXPECT_EQ(PictureGallery::instance->allImage.size(), 2u);
}

TEST_F(AtThePad, PlaysWithAColouredPage) {
    openPage("farm");
    EXPECT_FALSE(pad().showButton->isShown()) << "nothing to show yet";
    colourPage(game, "Colour4", "Colour3", thingsOnOpenPage());
    tap("MoreTools");
    tap("StickerTool");
    tap("Sticker4");
    game.wait(1);
    tap("ShowButton");
    touchAll(game, 0.9f);
    auto ride = game.first<Carousel>();
    for (auto& seat : ride->seats) EXPECT_FALSE(seat->child("Horse")->children().empty()) << "somebody rides on each";
    game.wait(2);
    float pace = ride->speedNow();
    game.drag(Vec2{-3, 0}, Vec2{3, 0});
    EXPECT_GT(ride->speedNow(), pace) << "the child pushes it on";
    game.wait(4);
    tap("GoOnPainting");
    game.wait(2);
    EXPECT_FALSE(pad().show->isOn());
    tap("Colour0");
    game.drag(left, right);
    EXPECT_EQ(at(left), Pixel::of(colour("poppy")));
}

TEST_F(AtThePad, WhatIsDrawnOnAnEmptySheetComesAliveShapeByShape) {
    openPage("");
    for (auto [colour, at] : {std::pair{"Colour0", Vec2{-2.5f, 1}}, {"Colour4", Vec2{2.5f, 0}}}) {
        tap(colour);
        game.press(at + Vec2{1.2f, 0});
        for (float turn = 0; turn <= 370; turn += 10) game.moveTo(at + turned({1.2f, 0}, turn));
        game.lift();
    }
    game.wait(1);
    tap("ShowButton");
    game.waitFor([&] { return findObject("Things").get() != nullptr; });
    game.wait(3);
    auto living = findObject("Stage")->getBelow<LivingPage>();
    ASSERT_EQ(living->things().size(), 2u);
    EXPECT_LT(living->things()[0]->position().x * living->things()[1]->position().x, 0);
}

TEST(ColouringPad, PagesFromTheServerLieBehindItsOwn) {
    Play game("ColouringPad", [] {
        Texture(200, 100, {0, 0, 255, 255}).writePng(dataFolder() / "ColouringPadPages/21.png");
        writeFile(dataFolder() / "ColouringPadPages/22.png", "damaged");
    });
    game.waitFor([&] { return game.all<PageCard>().size() == 22; });  // with the blank one
    auto pages = game.all<PageCard>();
    EXPECT_EQ(pages.back()->page.name, "21");
    Pad::instance->setBgImage(pages.back()->page);
    EXPECT_EQ(Pad::instance->colouringImage->picture.size(), (Vec2{9.2f, 4.6f}));
    Pad::instance->goToSubGameMenu();
    Pad::instance->setBgImage(pages.front()->page);
    EXPECT_FALSE(Pad::instance->colouringImage->picture) << "the blank one";
}

TEST(ColouringPad, AnyChildCanPlayIt) { childPlays("ColouringPad", 600); }

}  // namespace

}  // namespace colouring_pad
