/*
 * Plays the glow pad as a child would, by taps and drags on objects found by name, and reads the
 * canvas back after the strokes. The steps build on each other: the strokes run along the same
 * stretch, so what is read in the middle is the work of the tool that painted or erased there
 * last. A second test hands the game to childPlays.
 */
#include "games/colouring/glow_colouring/glow_colouring.h"

#include <gtest/gtest.h>

#include <set>

#include "core/pictures/gallery.h"
#include "engine/play.h"
#include "games/colouring/pads/page_menu.h"

namespace glow_colouring {

namespace {

constexpr Vec2 left{-3, 2}, right{3, 2}, middle{0, 2};

TEST(GlowColouring, ShinesInTheColoursThatTheChildTakes) {
    Play game("GlowColouring");
    game.wait(1.1f);  // the pages slide in
    game.tap(game.all<PageCard>().at(1));
    auto& pad = *GlowPad::instance;
    auto tap = [&](const char* name) { game.tap(findObject(name)); };
    auto at = [&](Vec2 place) {
        // A unit is a hundred pixels, and the canvas's own position lies at pixel 960, 390: half a
        // unit to the right of it is read at 1010, 390.
        Vec2 pixel = (place - pad.sheet->canvas->position()) * 100 + Vec2{960, 390};
        return pad.sheet->canvas->seenTexture.at(int(pixel.x), int(pixel.y));
    };
    constexpr Pixel white{255, 255, 255, 255};

    std::set<float> reds;
    for (int i = 0; i < 12; i++) {
        game.tap(left + Vec2{i * 0.5f, -2});
        // Red and green go into one number, so that colours that share their red but not their
        // green still count apart.
        reds.insert(PaintSurface::takenColour->r + 10 * PaintSurface::takenColour->g);
    }
    EXPECT_GT(reds.size(), 3u) << "it begins with the magic pen";

    tap("Neon3");
    game.drag(left, right);
    EXPECT_EQ(at(middle), white) << "the middle of a neon line";
    Pixel halo = at(middle + Vec2{0, 0.18f});
    EXPECT_TRUE(halo.a > 0 && halo.a < 255 && halo.g > halo.r);

    tap("ChalkTool");
    tap("Chalk1");
    game.drag(left, right);
    EXPECT_EQ(at(middle), Pixel::of(findObject("Chalk1")->get<Sprite>()->colour)) << "no magic comes between";

    tap("EraserTool");
    game.drag(left, right);
    EXPECT_EQ(at(middle).a, 0);

    tap("StickerTool");
    tap("Sticker0");
    game.drag(pad.stickersOnPage().at(0), left);
    EXPECT_EQ(at(middle).a, 0) << "stickers are moved, nothing is painted";

    tap("AlbumButton");
    game.wait(0.2f);
    PictureGallery::instance->close();
    game.drag(left, right);
    EXPECT_EQ(at(middle), white) << "back from the gallery it is the neon pen, at once";
    EXPECT_EQ(PaintSurface::takenColour, pad.neonPans[3]->get<Sprite>()->colour);
}

TEST(GlowColouring, AnyChildCanPlayIt) { childPlays("GlowColouring", 600); }

}  // namespace

}  // namespace glow_colouring
