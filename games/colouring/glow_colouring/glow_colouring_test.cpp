#include "games/colouring/glow_colouring/glow_colouring.h"

#include <gtest/gtest.h>

#include <array>
#include <set>

#include "core/pictures/gallery.h"
#include "core/player/constant.h"
#include "engine/camera.h"
#include "engine/play.h"
#include "games/colouring/glow_colouring/embers.h"
#include "games/colouring/pads/colour_page.h"

namespace glow_colouring {

namespace {

constexpr Vec2 left{-3, 2}, right{3, 2}, middle{0, 2};

TEST(GlowColouring, ShinesInTheColoursThatTheChildTakes) {
    Play game("GlowColouring");
    game.wait(1.1f);                         // the pages slide in
    game.tap(game.all<PageCard>().front());  // without lines
    auto& pad = *GlowPad::instance;
    auto tap = [&](const char* name) { game.tap(findObject(name)); };
    auto at = [&](Vec2 place) {
        Vec2 pixel = (place - pad.colouringArea->position()) * 100 + Vec2{960, 390};
        return pad.colouringArea->seenTexture.at(int(pixel.x), int(pixel.y));
    };
    constexpr Pixel white{255, 255, 255, 255};

    std::set<float> reds;
    for (int i = 0; i < 12; i++) {
        game.tap(left + Vec2{i * 0.5f, -2});
        reds.insert(Constant::PENCOLOR.r + 10 * Constant::PENCOLOR.g);
    }
    EXPECT_GT(reds.size(), 3u) << "it begins with the magic pen";

    tap("Neon3");
    game.drag(left, right);
    EXPECT_EQ(at(middle), white) << "the middle of a neon line";
    Pixel halo = at(middle + Vec2{0, 0.18f});
    EXPECT_TRUE(halo.a > 0 && halo.a < 255 && halo.g > halo.r);

    tap("MoreTools");
    tap("ChalkTool");
    tap("Chalk1");
    game.drag(left, right);
    EXPECT_EQ(at(middle), Pixel::of(findObject("Chalk1")->get<Sprite>()->colour)) << "no magic comes between";

    tap("EraserTool");
    game.drag(left, right);
    EXPECT_EQ(at(middle).a, 0);

    tap("StickerTool");
    tap("Sticker0");
    game.drag(pad.stickerHolder.at(0), left);
    EXPECT_EQ(at(middle).a, 0) << "stickers are moved, nothing is painted";

    tap("AlbumButton");
    game.wait(0.2f);
    PictureGallery::instance->close();
    game.drag(left, right);
    EXPECT_EQ(at(middle), white) << "back from the gallery it is the neon pen, at once";
    EXPECT_EQ(Constant::PENCOLOR, pad.glowColourButton[3]->get<Sprite>()->colour);
}

TEST(GlowColouring, PlaysAFireworkOfThePage) {
    Play game("GlowColouring");
    game.wait(1.1f);
    game.tap(game.all<PageCard>().at(1));
    auto& pad = *GlowPad::instance;
    constexpr Rect wings[]{{{-3.7f, 1.44f}, {-1.3f, 4.44f}}, {{1.3f, 1.44f}, {3.7f, 4.44f}}, {{-1.4f, -2.28f}, {1.4f, 3.24f}}};
    game.wait(0.6f);
    auto isLit = [&](Vec2 place) {
        Vec2 pixel = (place - pad.colouringArea->position()) * 100 + Vec2{960, 390};
        return pad.colouringArea->seenTexture.at(int(pixel.x), int(pixel.y)).a > 0;
    };
    size_t neon = 0;
    for (auto& thing : wings) {
        game.tap(findObject("Neon" + std::to_string(std::array{0, 2, 4}.at(neon++))));
        scribble(game, thing, 0.5f);
        EXPECT_EQ(isLit({thing.min.x < 0 ? -5.f : 5.f, thing.middle().y}), false) << "the light stays between the lines";
    }
    bool seesFlowers = mainCamera()->view().max.x > 9;  // a tablet shows none of them
    for (float x : {-7.4f, 7.4f}) {
        if (!seesFlowers) break;
        game.tap(findObject(x < 0 ? "Neon7" : "Neon1"));
        scribble(game, {{x - 1.3f, -0.4f}, {x + 1.3f, 2.2f}}, 0.5f);
    }
    EXPECT_TRUE(isLit({-2.34f, 0.2f})) << "and soon fills all of the wing";
    auto beating = [] { return std::ranges::count(findObject("Living")->children(), "Glass", &Object::name); };
    const int full = seesFlowers ? 5 : 3;
    EXPECT_EQ(beating(), full) << "wings and body beat, flowers turn";
    game.tap(findObject("MoreTools"));
    game.tap(findObject("EraserTool"));
    game.drag(Vec2{-4, -2}, Vec2{-4, -1.5f});
    EXPECT_EQ(beating(), full) << "what is rubbed away beside them leaves them alone";
    game.wait(1);
    game.tap(findObject("ShowButton"));
    game.wait(5);
    auto embers = findObject("Embers")->get<Embers>();
    for (Vec2 place : {Vec2{-3, 1.5f}, Vec2{3, 1.6f}, Vec2{0, 3}}) {
        game.tap(place);
        game.wait(2.6f);
        EXPECT_TRUE(embers->isFlying());
    }
    game.tap(Vec2{0, 0});  // the giant
    game.wait(8);
    game.tap(findObject("GoOnPainting"));
    game.wait(2);
    EXPECT_FALSE(pad.show->isOn());
}

TEST(GlowColouring, WhatStillFliesAtTheEndIsNotInTheNextShow) {
    Play game("GlowColouring");
    game.wait(1.1f);
    game.tap(game.all<PageCard>().at(1));
    for (auto tool : {"MoreTools", "StickerTool", "Sticker0", "Sticker1"}) game.tap(findObject(tool));
    auto letOffAll = [&] {
        game.wait(1);
        game.tap(findObject("ShowButton"));
        game.wait(5);
        for (float x : {-2.f, 0.f, 2.f}) game.tap(Vec2{x, 1});
    };
    letOffAll();
    game.wait(1.4f);  // now the giant would come
    game.tap(findObject("GoOnPainting"));
    game.wait(1);
    letOffAll();
    game.waitFor([] { return findObject("Giant") != nullptr; }, 3);
}

TEST(GlowColouring, AFireworkOfStickersHasNoLinesOfThePageBefore) {
    Play game("GlowColouring");
    auto open = [&](size_t card) {
        game.wait(1.1f);
        game.tap(game.all<PageCard>().at(card));
        game.wait(0.6f);
    };
    auto showsLines = [&] {
        game.wait(1);
        game.tap(findObject("ShowButton"));
        game.waitFor([] { return findObject("Embers")->get<Embers>()->isFlying(); });
        return findObject("Outline") != nullptr;
    };
    open(1);
    scribble(game, {{-3.1f, 1.2f}, {-1.1f, 3.7f}}, 0.36f);
    EXPECT_TRUE(showsLines());
    game.tap(findObject("GoOnPainting"));
    game.wait(1);
    game.tap(findObject("PagesButton"));
    open(0);
    for (auto tool : {"MoreTools", "StickerTool", "Sticker0", "Sticker1"}) game.tap(findObject(tool));
    EXPECT_FALSE(showsLines());
}

TEST(GlowColouring, AnyChildCanPlayIt) { childPlays("GlowColouring", 600); }

}  // namespace

}  // namespace glow_colouring
