#include "games/colouring/tap_tap_colouring/tap_tap_colouring.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"

namespace tap_tap_colouring {

namespace {

TapTapColouringGame& game() { return *TapTapColouringGame::instance; }

/// Where the bird points.
void colourPage(Play& child) {
    child.wait(1);
    while (auto region = game().page->nextRegion()) {
        child.tap(region->place());
        child.wait(0.7f);
        ASSERT_FALSE(region->object().isShown()) << region->object().path() << " is still white";
        EXPECT_TRUE(region->coloured->isActive()) << region->object().path();
    }
    child.waitFor([] { return !game().areButtonsLocked; }, 2);
    child.wait(2);
}

}  // namespace

TEST(TapTapColouring, GoesRoundThroughAllPages) {
    Play child("TapTapColouring");
    int pages = static_cast<int>(game().pages.size());
    for (int number = 0; number < pages; number++) {
        game().playNext();  // its buttons are still away
        EXPECT_EQ(game().levelId, number);
        colourPage(child);
        child.tap(game().buttons->child("Next"));
        child.wait(0.2f);
    }
    EXPECT_EQ(GameManager::instance->gameData.coloringPageNumber, 0);
}

TEST(TapTapColouring, OpensOnThePageThatNextReached) {
    Play child("TapTapColouring");
    colourPage(child);
    child.tap(game().buttons->child("Again"));
    child.wait(1);
    EXPECT_EQ(game().levelId, 0);
    EXPECT_TRUE(std::ranges::none_of(game().page->regions, [](auto& region) { return region->isTouched; }));
    colourPage(child);
    child.tap(game().buttons->child("Next"));
    child.wait(1);
    openScene("TapTapColouring");
    child.wait(1);
    EXPECT_EQ(game().levelId, 1);
}

TEST(TapTapColouring, ABirdShowsWhatIsWhiteToWhoeverWaits) {
    Play child("TapTapColouring");
    child.wait(4.5f);
    EXPECT_FALSE(game().bird->isShown());
    child.wait(1);
    ASSERT_TRUE(game().bird->isShown());
    auto shown = game().page->nextRegion();
    child.tap(game().bird->position());
    EXPECT_TRUE(shown->isTouched) << "who taps the bird means what it shows";
    EXPECT_FALSE(game().bird->isShown());
    child.wait(4.5f);
    EXPECT_TRUE(game().bird->isShown());
}

TEST(TapTapColouring, AColouredThingKeepsNothingWhiteFromAFinger) {
    Play child("TapTapColouring");
    child.wait(1);
    Vec2 place = game().page->nextRegion()->place();
    auto coloured = [] { return std::ranges::count_if(game().page->regions, [](auto& region) { return region->isTouched; }); };
    for (int tap = 0; tap < 2; tap++) child.tap(place);
    EXPECT_EQ(coloured(), 1) << "a hasty finger taps twice";
    child.wait(1);
    child.tap(place);
    EXPECT_EQ(coloured(), 1) << "who taps it to hear it colours nothing that it hides";

    openScene("TapTapColouring");
    child.wait(1);
    child.tap(findObject("Hen")->child("Paper")->get<Region>()->place());
    child.wait(2);  // until it folds its wings again
    child.tap(Vec2{0.52f, -2.75f});
    EXPECT_TRUE(findObject("Cow")->child("Paper")->get<Region>()->isTouched)
        << "its leg beside the hen sticks out of its collider";
}

TEST(TapTapColouring, WhoComesBackHasWaitedBefore) {
    Play child("TapTapColouring");
    child.wait(3.5f);
    openScene("TapTapColouring");
    child.wait(2.8f);
    EXPECT_TRUE(game().bird->isShown());
}

TEST(TapTapColouring, AnyChildCanPlayIt) { childPlays("TapTapColouring", 600); }

}  // namespace tap_tap_colouring
