/*
 * Plays the colouring pad by simulated touches and then looks at pixels, stickers, panels and
 * saved files. Most tests share a fixture that starts the scene anew for each of them, opens a
 * page by its name and reads colours off the canvas at places of the world. Tests that need a
 * certain screen or certain files at the start make their own Play and hand it a function that
 * prepares them. Waits stand where a panel, a drawer or a file needs time, and are left out on
 * purpose where a test is about acting too early.
 */
#include <gtest/gtest.h>

#include <set>

#include "core/pictures/gallery.h"
#include "core/player/constant.h"
#include "engine/camera.h"
#include "engine/files.h"
#include "engine/palette.h"
#include "engine/play.h"
#include "engine/window.h"
#include "games/colouring/pads/page_menu.h"
#include "games/colouring/pads/paint_box_pad.h"

namespace colouring_pad {

namespace {

using Pad = PaintBoxPad;

/// A child at the pad. Pages are found by their names.
class AtThePad : public testing::Test {
protected:
    void openPage(const std::string& page) {
        // The cards are not there at once, neither at the start nor on the way back from a page,
        // so it waits for the first one before it looks for the name.
        game.waitFor([&] { return !game.all<PageCard>().empty(); });
        game.wait(0.3f);
        game.tap(cardOf(page));
    }
    Ref<PageCard> cardOf(const std::string& page) const {
        for (auto& card : game.all<PageCard>())
            if (card->page.name == page) return card;
        return nullptr;
    }
    void tap(const std::string& name) { game.tap(findObject(name)); }
    /// What lies on the paper at a place of the world.
    Pixel at(Vec2 place) const {
        // One unit of the world is 100 pixels, and the canvas position is pixel (960, 390). A
        // place 3 to the left of it and 2 above is read at (660, 590).
        Vec2 pixel = (place - pad().sheet->canvas->position()) * 100 + Vec2{960, 390};
        return pad().sheet->canvas->seenTexture.at(int(pixel.x), int(pixel.y));
    }
    /// How many there are on the way, in small steps.
    size_t colours(Vec2 from, Vec2 to) const {
        // Only opaque pixels count, each packed into one number so that the set drops repeats.
        // Just x moves, and the height is that of the first place. The 6 units from left to right
        // give about 47 samples.
        std::set<int> found;
        for (; from.x < to.x; from.x += 0.13f)
            if (Pixel one = at(from); one.a == 255) found.insert(one.r << 16 | one.g << 8 | one.b);
        return found.size();
    }
    static Pad& pad() { return *Pad::instance; }
    size_t saved() const { return savedPictures(galleryFolder).size(); }

    Play game{"ColouringPad"};
};

// One stroke across the page at height 2. Tests that need untouched paper go 2 lower.
constexpr Vec2 left{-3, 2}, right{3, 2}, middle{0, 2};

TEST(ColouringPadMenu, BeginsAtItsFirstPageOnAFoldedPhone) {
    Play game("ColouringPad", [] { setScreenWidth(2400); });
    game.wait(1);
    // The width changes while the menu is already open, so the cards have to move to their new
    // places during the second that follows.
    setScreenWidth(1440);
    game.wait(1);
    EXPECT_GT(game.all<PageCard>().at(0)->get<Collider>()->bounds().min.x, mainCamera()->view().min.x + 2)
        << "beside the way back";
}

TEST_F(AtThePad, PaintsWithEverythingInTheBox) {
    openPage("farm");
    EXPECT_TRUE(pad().paintingHand->object().isActive());
    // No colour has been tapped yet, so this stroke also shows that the pad begins with poppy. The
    // hand that shows how to paint is gone after it.
    game.drag(left, right);
    EXPECT_FALSE(pad().paintingHand->object().isActive());
    EXPECT_EQ(at(middle), Pixel::of(colour("poppy")));

    tap("Colour2");
    game.drag(left, right);
    EXPECT_EQ(at(middle), Pixel::of(colour("sun")));

    for (auto tool : {"GlitterTool", "PatternTool"}) {
        tap(tool);
        game.drag(left, right);
        EXPECT_GT(colours(left, right), 1u) << tool;
        // A step of 0.01 is one pixel, so even a gap one pixel wide between tiles would be met.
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
    // Twelve dots, half a unit apart, on clean paper. The colour is compared after each tap, as
    // the wand has taken another one by the next.
    for (int i = 0; i < 12; i++) {
        game.tap(left + Vec2{i * 0.5f, -2});
        EXPECT_EQ(at(left + Vec2{i * 0.5f, -2}), Pixel::of(PaintSurface::takenColour)) << "from its first dot on";
    }
    EXPECT_GT(colours(left + Vec2{0, -2}, right + Vec2{0, -2}), 3u) << "the wand takes another colour at every touch";
    tap("StickerTool");
    EXPECT_FALSE(pad().box->isMagic);
}

TEST_F(AtThePad, AToolWorksAsSoonAsAHandPullsItOntoThePage) {
    openPage("farm");
    game.drag(left, right);
    // Presses on a tool and moves on to the page without lifting, first to the right and then to
    // the left, so the way crosses the middle where the pixel is read.
    auto pull = [&](const char* tool) {
        game.press(findObject(tool));
        for (Vec2 place : {right, left}) game.moveTo(place);
        game.lift();
        game.wait(0.6f);
    };
    pull("EraserTool");
    EXPECT_EQ(at(middle).a, 0);
    // The middle has just been rubbed out, so any glitter painted on the way would show there.
    pull("GlitterTool");
    EXPECT_EQ(at(middle).a, 0) << "it opens its paints at a tap";
    pull("StickerTool");
    EXPECT_TRUE(pad().stickerRow->isShown());
}

TEST_F(AtThePad, StickersStickUntilTheyAreThrownAway) {
    openPage("farm");
    tap("StickerTool");
    tap("Sticker0");
    tap("Sticker1");
    game.wait(0.5f);
    auto dara = pad().stickersOnPage().at(0), zaz = pad().stickersOnPage().at(1);
    game.drag(zaz, left);
    EXPECT_NEAR(distance(zaz->position(), left), 0, 0.1f);
    auto crayon = findObject("ColourTool");
    // Checked before the tap, so that the motion seen after it can only come from the tap.
    EXPECT_FALSE(motion::isAnyRunning(crayon));
    game.tap(left + Vec2{0, -2});
    EXPECT_FALSE(pad().sheet->canvas->hasPainted);
    EXPECT_TRUE(motion::isAnyRunning(crayon)) << "who wants to paint sees with what";
    game.press(dara);
    EXPECT_TRUE(pad().dustbin->isActive());
    EXPECT_GT(dara->get<Sprite>()->order, zaz->get<Sprite>()->order) << "what is held lies on top";
    Vec2 corner = mainCamera()->view().max;
    // Let go close to the upper right corner, the sticker has to come back to more than 2 units
    // from the right edge.
    game.moveTo(corner - Vec2{0.7f, 0.5f});
    game.lift();
    EXPECT_LT(dara->position().x, corner.x - 2) << "not under the tools, where nobody finds it";
    EXPECT_FALSE(pad().dustbin->isActive());
    game.drag(dara, pad().dustbin->position());
    EXPECT_EQ(pad().stickersOnPage().size(), 1u);
    // A reference to a destroyed object counts as false.
    EXPECT_FALSE(dara);

    tap("Sticker2");
    auto tuvo = pad().stickersOnPage().back();
    // Put on the dustbin by hand, so that the tap comes without any drag. It is destroyed
    // afterwards, as the rest of the test needs only the other sticker.
    tuvo->setPosition(pad().dustbin->position());
    game.tap(tuvo);
    game.wait(0.1f);
    ASSERT_TRUE(tuvo) << "a tap throws nothing away";
    tuvo->object().destroy();

    tap("ColourTool");
    // The stroke begins right on the sticker that lies at the left. With the brush in hand it must
    // paint and not drag it along.
    game.drag(left, right);
    EXPECT_NEAR(distance(zaz->position(), left), 0, 0.1f) << "the brush paints under it";
    EXPECT_EQ(at(middle).a, 255);
}

TEST_F(AtThePad, EveryPageBeginsClean) {
    openPage("farm");
    game.drag(left, right);
    tap("StickerTool");
    tap("Sticker4");
    EXPECT_EQ(pad().stickersOnPage().size(), 1u);
    tap("PagesButton");
    openPage("farm");
    EXPECT_EQ(at(middle).a, 0);
    EXPECT_TRUE(pad().stickersOnPage().empty());

    game.drag(left, right);
    EXPECT_EQ(at(middle).a, 255);
    // No time passes between these two taps, so the second one falls into the change of sheets and
    // must not open the menu.
    tap("NewSheetButton");
    tap("PagesButton");  // too early
    game.wait(0.7f);
    EXPECT_FALSE(pad().menu->isShown());
    EXPECT_EQ(at(middle).a, 0);
    EXPECT_EQ(saved(), 0u) << "only the camera keeps pictures";
    game.drag(left, right);
    EXPECT_EQ(at(middle).a, 255);
}

TEST_F(AtThePad, PicturesGoIntoTheGallery) {
    openPage("farm");
    game.drag(left, right);
    tap("CameraButton");
    tap("NotNow");
    EXPECT_EQ(saved(), 0u);
    // Nothing waits after the panel closes, so this tap falls into the short time in which the
    // paper takes no paint.
    game.tap(left + Vec2{0, -2});
    EXPECT_EQ(at(left + Vec2{0, -2}).a, 0) << "right after the panel nothing is painted";
    game.wait(1.1f);
    tap("CameraButton");
    tap("Keep");
    game.wait(1);
    EXPECT_EQ(saved(), 1u);
    EXPECT_FALSE(pad().savePanel->isOpen());

    tap("AlbumButton");
    EXPECT_TRUE(PictureGallery::instance->wall->isActive());
    EXPECT_EQ(PictureGallery::instance->pictures.size(), 1u);
}

TEST_F(AtThePad, APictureIsKeptThoughTheAppIsPutAwayAtOnce) {
    openPage("farm");
    tap("CameraButton");
    // Saving is asked for directly and the app is paused in the same moment, so the picture has to
    // be on the disk by the end of the pause call. Reading it as a texture shows that the file is
    // whole.
    pad().savePanel->saveImageYes();
    game::pause(true);
    std::filesystem::directory_iterator files(dataFolder().string() + galleryFolder);  // asked itself, it waits for nothing
    ASSERT_NE(files, std::filesystem::directory_iterator());
    EXPECT_TRUE(Texture::read(files->path()));
    game::pause(false);

    std::set<std::string> names;
    for (int i = 0; i < 3; i++) names.insert(savePicture(Texture(900, 700)));
    EXPECT_EQ(names.size(), 3u) << "also within one second";
    // The three from the loop and the one that was kept before the pause.
    EXPECT_EQ(saved(), 4u);
}

TEST(ColouringPad, PagesFromTheServerLieBehindItsOwn) {
    Play game("ColouringPad", [] {
        Texture(200, 100, {0, 0, 255, 255}).writePng(dataFolder() / "ColouringPadPages/21.png");
        // This one is no image and must get no card. With it there would be 23 cards, and "21"
        // would not be the last.
        writeFile(dataFolder() / "ColouringPadPages/22.png", "damaged");
    });
    game.waitFor([&] { return game.all<PageCard>().size() == 22; });  // with the blank one
    auto pages = game.all<PageCard>();
    EXPECT_EQ(pages.back()->page.name, "21");
    Pad::instance->openPage(pages.back()->page);
    // A picture of 200 by 100 keeps its shape: 9.2 is twice 4.6.
    EXPECT_EQ(Pad::instance->sheet->lines->picture.size(), (Vec2{9.2f, 4.6f}));
    Pad::instance->goToMenu();
    Pad::instance->openPage(pages.front()->page);
    EXPECT_FALSE(Pad::instance->sheet->lines->picture) << "the blank one";
}

TEST(ColouringPad, AnyChildCanPlayIt) { childPlays("ColouringPad", 600); }

}  // namespace

}  // namespace colouring_pad
