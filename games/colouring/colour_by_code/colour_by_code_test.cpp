/*
 * Drives whole pages through the helpers openPage and fillPage, which have to be called in this
 * order, since nothing can be painted before the leaves are gone. The tests then check single
 * rules: taps that come too early or too fast, wrong paints and the help that follows them,
 * scribbles, and the figure cut from its page. The last ones walk through the pictures themselves
 * and check that their regions suit a finger.
 */
#include "games/colouring/colour_by_code/colour_by_code.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/camera.h"
#include "engine/play.h"

namespace colour_by_code {

void openPage(Play& play, ColourByCodeGame& game) {
    play.waitFor([&] { return game.canMoveLeaves; }, 10);
    for (auto& leaf : game.leaves) play.tap(leaf);
    // A leaf flies for 1 second, so after this none lies over the page.
    play.wait(1.1f);
}

void fillPage(Play& play, ColourByCodeGame& game) {
    for (size_t i = 0; i < game.codedPage->regions.size(); i++) {
        play.waitFor([&] { return game.canPaint; }, 5);
        auto region = game.codedPage->regions[i];
        auto pot = game.pots[static_cast<size_t>(region.colour)];
        // The three ways to paint: a tap alone if the paint is still chosen, otherwise carrying
        // the pot for odd regions and two taps for even ones.
        if (game.selected == region.colour) {
            play.tap(game.codedPage->placeOf(region));
        } else if (i % 2) {
            play.drag(pot, game.codedPage->placeOf(region));  // it can be carried there, too
        } else {
            play.tap(pot);
            play.tap(game.codedPage->placeOf(region));
        }
        // Waits for exactly one more, so the page has to be unfilled at the start.
        play.waitFor([&] { return game.codedPage->filledCount == static_cast<int>(i) + 1; }, 5);
    }
}

TEST(ColourByCode, PlaysThreePagesToItsReward) {
    Play play("ColourByCode");
    auto& game = *play.first<ColourByCodeGame>();
    // The leaves still cover the page here; selectColour takes the choice all the same.
    play.tap(game.pots[1]);
    openPage(play, game);
    EXPECT_EQ(game.selected, 1) << "a colour chosen too early counts";
    for (int page = 0; page < 3; page++) {
        EXPECT_EQ(game.levelId, page);
        if (page > 0) openPage(play, game);
        fillPage(play, game);
        // The third page leads to the reward, so there is no button to wait for.
        if (page == 2) break;
        play.waitFor([&] { return !game.areButtonsLocked; }, 10);
        play.tap(game.buttons->child(1)->child(0));
    }
    play.waitFor("MiniGame");
    EXPECT_EQ(GameManager::instance->gameData.currentImageIndex, 3);
}

TEST(ColourByCode, AQuickSecondTapOnTheButtonMovesNoLeafBehindIt) {
    Play play("ColourByCode");
    auto& game = *play.first<ColourByCodeGame>();
    openPage(play, game);
    fillPage(play, game);
    play.waitFor([&] { return !game.areButtonsLocked; }, 10);
    auto next = game.buttons->child(1)->child(0);
    // Kept before the tap, because the second touch has to land on the same place of the screen
    // even when the button is gone.
    Vec2 place = mainCamera()->toScreen(next->position());
    play.tap(next);
    input::fingerDown(0, place);
    play.wait(0.1f);
    input::fingerUp(0);
    play.wait(0.2f);
    // Shows that the first tap did start the next page, or the leaves would prove nothing.
    EXPECT_EQ(game.levelId, 1);
    for (auto& leaf : game.leaves) EXPECT_FALSE(leaf->isAway) << leaf->name();
}

TEST(ColourByCode, OnlyTheFigureLeavesItsPage) {
    Play play("ColourByCode");
    auto& game = *play.first<ColourByCodeGame>();
    openPage(play, game);
    // Filled directly, without the flight of the pots. All have to be, as cutOut takes what is
    // still faint for surroundings.
    for (auto& region : game.codedPage->regions) game.codedPage->fill(region);
    auto fish = game.codedPage->cutOut().texture();
    // Takes fractions of the halved picture, so 0.45 of 660 is column 297.
    auto at = [&](float x, float y) { return fish.at(static_cast<int>(x * 660), static_cast<int>(y * 540)).a; };
    EXPECT_EQ(at(0.45f, 0.5f), 255) << "its belly";
    // White like the paper, but enclosed, so the flood from the corner does not reach it.
    EXPECT_EQ(at(0.29f, 0.57f), 255) << "the light in its eye";
    EXPECT_EQ(at(0.5f, 0.05f), 0) << "paper";
    EXPECT_EQ(at(0.13f, 0.83f), 0) << "the bubble";
}

TEST(ColourByCode, AWrongPaintTwiceBringsTheHandToTheRightOne) {
    Play play("ColourByCode");
    auto& game = *play.first<ColourByCodeGame>();
    openPage(play, game);
    auto region = game.codedPage->regions[0];
    // The next of eight pots, which is never the right one: 7 leads to 0.
    play.tap(game.pots[static_cast<size_t>((region.colour + 1) % 8)]);
    // The first tap only marks the region as tapped; the second on the same one sets wanted.
    // Without the wait it would fall into the refusal and be ignored.
    for (int i = 0; i < 2; i++) {
        play.tap(game.codedPage->placeOf(region));
        play.waitFor([&] { return game.canPaint; }, 5);
    }
    EXPECT_EQ(game.codedPage->filledCount, 0);
    play.waitFor([&] { return game.help->tap->isShown(); }, 2);
    EXPECT_LT(distance(game.help->tap->position(), game.pots[static_cast<size_t>(region.colour)]->position()), 0.1f);
}

TEST(ColourByCode, WhoTapsOnWithAWrongPaintIsShownTheRightOne) {
    // A refusal lasts about 2.2 seconds, so with the shortest pause some taps come during it, and
    // with the longer ones none does.
    for (float pause : {1.5f, 2.5f, 3.5f}) {
        Play play("ColourByCode");
        auto& game = *play.first<ColourByCodeGame>();
        openPage(play, game);
        auto region = game.codedPage->regions[0];
        play.tap(game.pots[static_cast<size_t>((region.colour + 1) % 8)]);
        int taps = 0;
        bool isShown = false;
        for (; taps < 12 && !isShown; taps++) {
            play.tap(game.codedPage->placeOf(region));
            for (float waited = 0; waited < pause; waited += 0.1f) {
                play.wait(0.1f);
                // Keeps a hand that was seen only for a moment.
                isShown |= game.help->isShown();
            }
        }
        EXPECT_TRUE(isShown) << pause;
    }
}

TEST(ColourByCode, AScribbleColoursWhereItBegan) {
    Play play("ColourByCode");
    auto& game = *play.first<ColourByCodeGame>();
    openPage(play, game);
    auto& regions = game.codedPage->regions;
    auto other = std::ranges::find_if(regions, [&](auto& one) { return one.colour != regions[0].colour; });
    // One stroke ends on a region of another colour, the other on a pot beside the page. Each
    // starts from the first region that is still unfilled.
    for (Vec2 end : {game.codedPage->placeOf(*other), game.pots[0]->position()}) {
        auto& region = *std::ranges::find_if(regions, [&](auto& one) { return !one.isFilled; });
        play.tap(game.pots[static_cast<size_t>(region.colour)]);
        play.drag(game.codedPage->placeOf(region), end);
        // Painting takes about 1.3 seconds from the flight to the return.
        play.wait(2);
        EXPECT_TRUE(region.isFilled);
    }
}

TEST(ColourByCode, AHastyTapOnThePaintAtWorkChoosesNothing) {
    Play play("ColourByCode");
    auto& game = *play.first<ColourByCodeGame>();
    openPage(play, game);
    auto region = game.codedPage->regions[0];
    auto pot = game.pots[static_cast<size_t>(region.colour)];
    Vec2 home = pot->position();
    play.tap(pot);
    play.tap(game.codedPage->placeOf(region));
    // The pot reaches the place after 0.35 seconds and starts back after 0.95, so at 0.8 it hovers
    // just where the next tap goes.
    play.wait(0.8f);
    play.tap(game.codedPage->placeOf(region));
    play.waitFor([&] { return game.canPaint; }, 5);
    // The tick sits (0.5, -0.5) from its pot, about 0.71 away. Had the tap chosen the pot again,
    // it would lie on the page.
    EXPECT_LT(distance(game.tick->position(), home), 1) << "the mark stays beside its pot";
}

TEST(ColourByCode, EveryPageHasAFewLargeRegions) {
    Play play("ColourByCode");
    for (int page = 0; page < 6; page++) {
        GameManager::instance->gameData.currentImageIndex = page;
        auto before = play.first<ColourByCodeGame>();
        openScene("ColourByCode");
        // The old game has to be gone first, or its regions would be measured again.
        play.waitFor([&] { return !before && play.first<ColourByCodeGame>(); });
        auto& game = *play.first<ColourByCodeGame>();
        play.waitFor([&] { return game.canMoveLeaves; }, 10);
        EXPECT_EQ(game.levelId, page);
        EXPECT_GE(game.codedPage->regions.size(), 6u) << page;
        EXPECT_LE(game.codedPage->regions.size(), 10u) << page;
        // Also catches a region without enough room above and below, as its width stays 0.
        for (auto& region : game.codedPage->regions) EXPECT_GT(region.width, 90) << page << ": too small for a finger";
    }
}

TEST(ColourByCode, AnyChildCanPlayIt) { childPlays("ColourByCode", 300); }

}  // namespace colour_by_code
