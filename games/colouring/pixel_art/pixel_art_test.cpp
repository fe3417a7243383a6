#include "games/colouring/pixel_art/pixel_art.h"

#include <gtest/gtest.h>

#include <ranges>

#include "core/game_frame/last_touches.h"
#include "engine/play.h"

namespace pixel_art {

Ref<SceneManagerPixelArt> choose(Play& play, size_t picture) {
    play.wait(0.1f);
    auto game = play.first<SceneManagerPixelArt>();
    play.tap(game->submenuItemHolder->child(picture));
    return game;
}

/// Takes each paint and slides along the rows wherever blocks still lack that colour.
void paint(Play& play, SceneManagerPixelArt& game) {
    for (size_t colour = 0; colour < game.colourList.size(); colour++) {
        auto lacks = [&](int i) {
            return game.isThere(i) && game.allPixelInfo[static_cast<size_t>(i)] == game.colourList[colour] &&
                   !(game.blockAt(i)->colour == game.colourList[colour]);
        };
        auto blocks = std::views::iota(0, game.totalNumberOfBlock);
        if (std::ranges::none_of(blocks, lacks)) continue;
        play.tap(game.colourButtonParent->child(colour)->child(0));
        for (int i : blocks) {
            if (!lacks(i)) continue;
            int last = i;
            while ((last + 1) % 8 != 0 && lacks(last + 1)) last++;
            play.press(game.blockAt(i));
            if (last > i) play.moveTo(game.blockAt(last));
            play.lift();
        }
    }
}

TEST(PixelArt, PlaysThreePicturesToItsReward) {
    Play play("PixelArt");
    auto& game = *choose(play, 0);
    play.drag(game.blockAt(56)->position(), game.blockAt(63)->position());  // over the background, too
    EXPECT_FALSE(game.blockAt(56)->object().isShown());
    paint(play, game);
    ASSERT_TRUE(game.isGameEnd);
    play.waitFor([&] { return !game.disableButtonClick; }, 3);
    play.wait(2);
    play.tap(game.plate->position());
    EXPECT_EQ(game.levelId, 1) << "it has jumped off";
    paint(play, game);
    play.waitFor([&] { return !game.disableButtonClick; }, 3);
    play.tap(game.buttons->child(1)->child(0));
    EXPECT_EQ(game.levelId, 2);
    paint(play, game);
    steerToAll(play);
    play.waitFor("MiniGame");
}

TEST(PixelArt, AQuickFingerLeavesNoBlockOut) {
    Play play("PixelArt");
    auto& game = *choose(play, 2);
    int before = game.filledColourCount;
    play.tap(game.colourButtonParent->child(7)->child(0));
    play.press(game.blockAt(8));
    play.moveTo(game.blockAt(15));
    play.lift();
    for (int i = 8; i < 16; i++) EXPECT_TRUE(game.blockAt(i)->colour == game.selectedColour) << i;
    EXPECT_EQ(game.filledColourCount, before) << "in a wrong colour they do not count";
}

TEST(PixelArt, ASlidingFingerPaintsWhatLiesBesideItsWay) {
    Play play("PixelArt");
    auto& game = *choose(play, 0);
    play.press(game.blockAt(25));
    play.moveTo(game.blockAt(31));
    play.lift();
    for (int body : {17, 18, 22, 23}) EXPECT_TRUE(game.blockAt(body)->colour == game.colourList[0]) << body;
    for (int scarf : {19, 34}) EXPECT_FALSE(game.blockAt(scarf)->colour == game.colourList[0]) << "which is to be red";
}

TEST(PixelArt, PaintingOverARightBlockTakesItBack) {
    Play play("PixelArt");
    auto& game = *choose(play, 0);
    int empty = game.filledColourCount, yellow = 10;
    ASSERT_TRUE(game.allPixelInfo[static_cast<size_t>(yellow)] == game.colourList[0]);
    play.tap(game.blockAt(yellow));
    EXPECT_EQ(game.filledColourCount, empty + 1);
    play.tap(game.blockAt(yellow));
    EXPECT_EQ(game.filledColourCount, empty + 1) << "the same paint changes nothing";
    play.tap(game.colourButtonParent->child(1)->child(0));
    play.tap(game.blockAt(yellow));
    EXPECT_EQ(game.filledColourCount, empty);
}

TEST(PixelArt, ThePictureBeforeCanBeChosenToo) {
    Play play("PixelArt");
    auto& game = *choose(play, 0);
    paint(play, game);
    play.waitFor([&] { return !game.disableButtonClick; }, 3);
    play.tap(findObject("Before"));
    EXPECT_EQ(game.levelId, game.totalNumberOfLevels - 1);
    EXPECT_TRUE(game.disableButtonClick) << "the buttons are put away";
}

TEST(PixelArt, APartWakesWithItsLastBrickAndSleepsWhenItIsSpoilt) {
    Play play("PixelArt");
    auto& game = *choose(play, 0);
    auto living = game.mainLayout->get<LivingBricks>();
    play.tap(game.colourButtonParent->child(1)->child(0));
    for (int beak : {40, 41}) play.tap(game.blockAt(beak));
    EXPECT_EQ(living->awake(), 0);
    play.tap(game.blockAt(42));
    EXPECT_EQ(living->awake(), 1);
    play.tap(game.colourButtonParent->child(0)->child(0));
    play.tap(game.blockAt(42));
    EXPECT_EQ(living->awake(), 0);
}

TEST(PixelArt, WhatIsLeftOfALargePartTakesItsColourByItself) {
    Play play("PixelArt");
    auto& game = *choose(play, 0);
    int body = 0, painted = 0;
    for (int i = 0; i < game.totalNumberOfBlock; i++) body += game.allPixelInfo[static_cast<size_t>(i)] == game.colourList[0];
    auto isYellow = [&](int i) { return game.blockAt(i)->colour == game.colourList[0]; };
    for (int i = 0; i < game.totalNumberOfBlock; i++)
        if (game.allPixelInfo[static_cast<size_t>(i)] == game.colourList[0] && !isYellow(i)) {
            play.tap(game.blockAt(i));
            painted++;
        }
    EXPECT_GT(painted, body / 2);
    EXPECT_LT(painted, body);
    EXPECT_FALSE(game.isGameEnd) << "the rest has other colours";
}

TEST(PixelArt, AnyChildCanPlayIt) { childPlays("PixelArt", 600); }

}  // namespace pixel_art
