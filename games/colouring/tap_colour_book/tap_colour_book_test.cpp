#include "games/colouring/tap_colour_book/tap_colour_book.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace tap_colour_book {

namespace {

TapColourBookGame& book() { return *TapColourBookGame::instance; }
Drawing& drawing() { return *book().drawings.back(); }

Ref<Object> potOf(const std::string& colour) {
    return *std::ranges::find(book().pots, colour, [](auto& pot) { return pot->name; });
}

void colourDrawing(Play& child) {
    child.wait(1.7f);
    auto regions = drawing().regions;
    for (auto& region : regions) {
        child.tap(potOf(region->colour));
        child.tap(region->place());
        EXPECT_TRUE(region->isTouched) << region->object().path() << ": the bee would show a wrong place";
        child.wait(0.2f);
    }
}

void colourPage(Play& child) {
    colourDrawing(child);
    child.waitFor([] { return book().drawings.size() == 2; }, 2);
    colourDrawing(child);
    child.wait(2.5f);
}

}  // namespace

TEST(TapColourBook, GoesRoundThroughAllPages) {
    Play child("TapColourBook");
    for (size_t number = 0; number < book().pages.size(); number++) {
        EXPECT_EQ(book().pageIndex, number);
        colourPage(child);
        for (auto& one : book().drawings) EXPECT_TRUE(one->object().child("Alive")->isActive()) << one->name();
        auto next = book().control->child("Next");
        child.tap(next);
        child.tap(next);  // nobody gets past a page by tapping twice
    }
    EXPECT_EQ(book().pageIndex, 0u);
}

TEST(TapColourBook, ARegionTakesItsOwnColourOnly) {
    Play child("TapColourBook");
    child.wait(2);
    auto region = drawing().regions.at(0);
    auto isColoured = [&] { return region->isTouched || region->coloured->isShown(); };
    child.tap(region);
    EXPECT_FALSE(isColoured()) << "no colour is chosen yet";
    child.tap(*std::ranges::find_if(book().pots, [](auto& pot) {
        return std::ranges::none_of(drawing().regions, [&](auto& one) { return one->colour == pot->name; });
    }));
    child.tap(region);
    EXPECT_FALSE(isColoured());
    child.tap(potOf(region->colour));
    child.tap(region);
    EXPECT_TRUE(isColoured());
}

TEST(TapColourBook, AFingerBesideTheLastWhiteRegionColoursIt) {
    Play child("TapColourBook");
    child.wait(2);
    auto regions = drawing().regions;
    auto last = regions.back();
    for (auto& region : regions) {
        child.tap(potOf(region->colour));
        if (region != last) child.tap(region->place());
    }
    child.wait(1);
    Vec2 beside = last->place();
    while (touchableAt(beside)) beside.y += 0.05f;
    child.tap(beside + Vec2{0, 0.2f});
    EXPECT_TRUE(last->isTouched);
}

TEST(TapColourBook, APaintCanAlsoBeCarriedToItsRegion) {
    Play child("TapColourBook");
    child.wait(2);
    auto region = drawing().regions.at(0);
    child.drag(potOf(region->colour), region->place());
    EXPECT_TRUE(region->isTouched);
    EXPECT_EQ(book().chosenColour, region->colour);
}

TEST(TapColourBook, CanBeColouredAgain) {
    Play child("TapColourBook");
    auto place = book().place->picture;
    colourPage(child);
    child.tap(book().control->child("Again"));
    EXPECT_EQ(book().place->picture, place);
    colourPage(child);
    EXPECT_EQ(book().drawings.size(), 2u);
}

TEST(TapColourBook, ABeeShowsWhereAndThePotWithWhat) {
    Play child("TapColourBook");
    child.wait(6.5f);
    EXPECT_FALSE(book().bee->isShown());
    child.wait(1.5f);
    ASSERT_TRUE(book().bee->isShown());
    auto region = drawing().regions.at(0);
    auto pot = potOf(region->colour);
    EXPECT_GT(pot->localScale().x, 1.05f);
    child.tap(pot);
    EXPECT_EQ(pot->localScale(), (Vec2{1, 1}));
    child.tap(region);
    child.wait(0.05f);
    EXPECT_FALSE(book().bee->isShown());

    // The chosen pot needs no hint.
    auto next = drawing().regions.at(1);
    child.tap(potOf(next->colour));
    child.wait(9);
    EXPECT_TRUE(book().bee->isShown());
    for (auto& one : book().pots) EXPECT_EQ(one->localScale(), (Vec2{1, 1})) << one->name;
}

TEST(TapColourBook, AnyChildCanPlayIt) { childPlays("TapColourBook", 600); }

}  // namespace tap_colour_book
