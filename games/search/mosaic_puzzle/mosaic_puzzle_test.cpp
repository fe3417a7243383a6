#include "games/search/mosaic_puzzle/mosaic_puzzle.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"
#include "engine/settings.h"
#include "engine/touch.h"

namespace mosaic_puzzle {

/// Turns the wheel and chooses a tile, so that it fits into this cell.
void choose(Play& play, MosaicGame& game, const BoardCell& cell) {
    for (size_t colour = 0; colour < game.colours.size(); colour++) {
        auto& tiles = game.colours[colour].tiles;
        auto shape = std::ranges::find(tiles, cell.wanted);
        if (shape == tiles.end()) continue;
        if (game.chosenColour != static_cast<int>(colour)) {
            play.tap(game.wheel->child(colour)->position());
            play.wait(0.4f);
        }
        EXPECT_EQ(game.chosenColour, static_cast<int>(colour));
        play.tap(game.buttons[shape - tiles.begin()]);
    }
    EXPECT_EQ(game.chosenTile(), cell.wanted);
}

void layPicture(Play& play, MosaicGame& game) {
    play.wait(0.5f);
    for (auto& cell : game.cells)
        if (cell->wanted) {
            choose(play, game, *cell);
            play.tap(cell);
            play.wait(0.1f);
        }
}

TEST(MossicPuzzle, AllPicturesCanBeLaidOneAfterAnother) {
    Play play("MossicPuzzle");
    for (int level = 0;; level++) {
        auto& game = *play.first<MosaicGame>();
        layPicture(play, game);
        play.waitFor([&] { return game.film->isShown(); }, 4);
        EXPECT_EQ(settings.get("levelNumberMossicPuzzel", 0), level);
        bool isLast = level + 1 == static_cast<int>(game.puzzles.size());
        play.wait(3);
        play.tap(game.nextButton);
        play.wait(0.5f);
        if (isLast) break;
    }
    EXPECT_EQ(settings.get("levelNumberMossicPuzzel", -1), 0) << "and then from the beginning";
}

TEST(MossicPuzzle, AHurriedTapWhereTheToolsWereDoesNotSkipTheReplay) {
    Play play("MossicPuzzle");
    auto& game = *play.first<MosaicGame>();
    layPicture(play, game);
    ASSERT_TRUE(game.nextButton->isShown());
    input::fingerDown(0, mainCamera()->toScreen(game.nextButton->position()));
    play.wait(0.1f);
    input::fingerUp(0);
    play.waitFor([&] { return game.film->isShown(); }, 4);
    EXPECT_EQ(settings.get("levelNumberMossicPuzzel", 0), 0);
}

TEST(MossicPuzzle, TheReplayShowsWhatTheChildHasDone) {
    Play play("MossicPuzzle");
    auto& game = *play.first<MosaicGame>();
    play.wait(0.5f);
    Ref<BoardCell> first;
    for (auto& cell : game.cells)
        if (cell->wanted && !first) first = cell;
    play.tap(first);
    EXPECT_FALSE(first->isFilled) << "another tile bounces off";
    play.wait(0.4f);
    choose(play, game, *first);
    for (bool isFilled : {true, false}) {
        play.tap(first);
        EXPECT_EQ(first->isFilled, isFilled);
        play.wait(0.4f);
    }
    for (int hand = 0; hand < 2; hand++) {
        play.drag(game.buttons[game.chosenShape], first);
        EXPECT_TRUE(first->isFilled) << "a hand lays it there, and takes nothing off";
    }
    ASSERT_EQ(game.laid.size(), 3u);
    for (auto& one : game.laid) EXPECT_EQ(one.cell, first->number);
    EXPECT_FALSE(game.laid[1].tile);
    game.replay();
    auto shown = game.filmBoard->child(first->number)->get<BoardCell>();
    for (bool isFilled : {true, false, true}) play.waitFor([&] { return shown->isFilled == isFilled; }, 1);
    for (float marks : {0.5f, 0.75f, 1.f, 1.f}) {
        game.fastForward();
        EXPECT_NEAR(game.speedMarks->fill, marks, 0.001f);
    }
    game.slowDown();
    EXPECT_NEAR(game.speedMarks->fill, 0.75f, 0.001f);
}

TEST(MossicPuzzle, OnesOwnDesignBecomesAPictureToLay) {
    Play play("MossicPuzzle");
    auto* game = &*play.first<MosaicGame>();
    auto tapDesignKey = [&](int key) { play.tap(game->designPanel->child(0)->child(key)); };
    play.wait(0.5f);
    play.tap(game->pictureButtons->child(1));
    play.wait(0.5f);
    ASSERT_TRUE(game->designPanel->isShown());
    auto cell = game->cells[0];
    play.tap(cell);
    play.tap(game->buttons[3]);
    play.wait(0.3f);
    play.tap(cell);
    const Picture& heart = game->colours[0].tiles[3];
    EXPECT_EQ(cell->tile->picture, heart) << "another tile takes the place";
    tapDesignKey(0);
    EXPECT_FALSE(cell->isFilled);
    EXPECT_EQ(cell->tile->picture, heart) << "to be laid again";
    play.wait(0.3f);
    play.tap(cell);
    EXPECT_TRUE(cell->isFilled);
    tapDesignKey(1);
    EXPECT_FALSE(cell->tile->picture);
    play.wait(0.3f);
    tapDesignKey(2);
    play.wait(0.5f);
    game = &*play.first<MosaicGame>();
    EXPECT_FALSE(game->isBlankGrid);
    EXPECT_TRUE(game->cells[1]->wanted) << "the pictures are back";
}

TEST(MossicPuzzle, APictureWaitsWhileTheChildDesigns) {
    Play play("MossicPuzzle");
    auto& game = *play.first<MosaicGame>();
    play.wait(0.5f);
    auto design = [&] {
        play.tap(game.pictureButtons->child(1));
        play.wait(0.5f);
        play.tap(game.cells[0]);
        EXPECT_TRUE(game.cells[0]->isFilled);
        play.wait(4);
        EXPECT_FALSE(game.film->isShown());
        play.tap(game.designPanel->child(0)->child(2));
        play.wait(0.5f);
    };
    bool isFirst = true;
    for (size_t i = 0; i < game.cells.size(); i++) {
        if (!game.cells[i]->wanted) continue;
        choose(play, game, *game.cells[i]);
        play.tap(game.cells[i]);
        play.wait(0.1f);
        if (std::exchange(isFirst, false)) design();
        EXPECT_TRUE(game.cells[i]->isFilled);
    }
    design();
    for (auto& cell : game.cells) EXPECT_EQ(cell->isFilled, bool(cell->wanted));
    EXPECT_TRUE(game.nextButton->isShown());
}

TEST(MossicPuzzle, AnyChildCanPlayIt) { childPlays("MossicPuzzle", 300); }

}  // namespace mosaic_puzzle
