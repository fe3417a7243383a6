#include "games/colouring/tap_colour_book/tap_colour_book.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace tap_colour_book {

namespace {

TapColourBookGame& book() { return *TapColourBookGame::instance; }
Drawing& drawing() { return *book().drawings.at(book().currentItemIndex); }

Ref<Object> potOf(const std::string& colour) {
    for (size_t i = 0; i < book().colourButtonCode.size(); i++)
        if (book().colourButtonCode[i] == colour) return book().colourButtons.at(i);
    return nullptr;
}

void colourDrawing(Play& child) {
    child.wait(1.7f);
    auto regions = drawing().colouringItems;
    for (auto& region : regions) {
        child.tap(potOf(region->colourValue));
        child.tap(region->place());
        EXPECT_TRUE(region->isTouched) << region->object().path() << ": the bee would show a wrong place";
        child.wait(0.2f);
    }
}

void colourPage(Play& child) {
    colourDrawing(child);
    child.waitFor([] { return book().currentItemIndex == 1; }, 2);
    colourDrawing(child);
    child.wait(2.5f);
}

}  // namespace

TEST(TapColourBook, GoesRoundThroughAllPages) {
    Play child("TapColourBook");
    int pages = static_cast<int>(book().pictureList.size());
    for (int number = 0; number < pages; number++) {
        EXPECT_EQ(book().pageIndex, number);
        colourPage(child);
        for (auto& one : book().drawings) EXPECT_TRUE(one->object().child("Alive")->isActive()) << one->name();
        auto next = book().button->child("Next");
        child.tap(next);
        child.tap(next);  // nobody gets past a page by tapping twice
    }
    EXPECT_EQ(book().pageIndex, 0);
}

TEST(TapColourBook, ARegionTakesItsOwnColourOnly) {
    Play child("TapColourBook");
    child.wait(2);
    auto region = drawing().colouringItems.at(0);
    auto isColoured = [&] { return region->isTouched || region->colourImage->isShown(); };
    child.tap(region);
    EXPECT_FALSE(isColoured()) << "no colour is chosen yet";
    auto other = std::ranges::find_if(book().colourButtonCode, [](auto& colour) {
        return std::ranges::none_of(drawing().colouringItems, [&](auto& one) { return one->colourValue == colour; });
    });
    child.tap(potOf(*other));
    child.tap(region);
    EXPECT_FALSE(isColoured());
    child.tap(potOf(region->colourValue));
    child.tap(region);
    EXPECT_TRUE(isColoured());
    EXPECT_EQ(book().colourImageCount, 1);
}

TEST(TapColourBook, CanBeColouredAgain) {
    Play child("TapColourBook");
    auto place = book().bg->picture;
    colourPage(child);
    child.tap(book().button->child("Again"));
    EXPECT_EQ(book().bg->picture, place);
    colourPage(child);
    EXPECT_EQ(book().drawings.size(), 2u);
}

TEST(TapColourBook, ABeeShowsWhereAndThePotWithWhat) {
    Play child("TapColourBook");
    child.wait(6.5f);
    EXPECT_FALSE(book().bee->isShown());
    child.wait(1.5f);
    ASSERT_TRUE(book().bee->isShown());
    auto region = drawing().colouringItems.at(0);
    auto pot = potOf(region->colourValue);
    EXPECT_GT(pot->localScale().x, 1.05f);
    child.tap(pot);
    EXPECT_EQ(pot->localScale(), (Vec2{1, 1}));
    child.tap(region);
    child.wait(0.05f);
    EXPECT_FALSE(book().bee->isShown());

    // The chosen pot needs no hint.
    auto next = drawing().colouringItems.at(1);
    child.tap(potOf(next->colourValue));
    child.wait(9);
    EXPECT_TRUE(book().bee->isShown());
    for (auto& one : book().colourButtons) EXPECT_EQ(one->localScale(), (Vec2{1, 1})) << one->name;
}

TEST(TapColourBook, AnyChildCanPlayIt) { childPlays("TapColourBook", 600); }

}  // namespace tap_colour_book
