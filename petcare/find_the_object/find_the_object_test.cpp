#include "petcare/find_the_object/find_the_object.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/interface/button.h"
#include "engine/play.h"

namespace find_the_object {

struct Search : Play {
    FindTheObjectGame& now = *FindTheObjectGame::instance;
    Search() : Play("FindTheObject") { wait(0.2f); }
    void pull() {
        drag(now.rope, now.rope->position() - Vec2{0, 3});
        wait(4);
    }
    Ref<HeapThing> thing(bool wanted) const {
        for (auto& one : now.heap->allBelow<HeapThing>())
            if (now.isWanted(one->kind) == wanted) return one;
        return nullptr;
    }
    int left() const {
        return static_cast<int>(std::ranges::count_if(now.numbers, [](int id) { return id >= 0; }));
    }
};

TEST(FindTheObject, PlaysToItsEndWithOnePull) {
    Search game;
    std::set<int> different(game.now.numbers.begin(), game.now.numbers.end());
    EXPECT_EQ(different.size(), 5u);
    game.pull();
    game.press(game.thing(false));
    game.moveTo(Vec2{0, 2});
    game.lift();
    game.wait(3);
    EXPECT_EQ(game.left(), 5) << "another thing is only thrown about";
    for (int left = 4; left >= 0; left--) {
        ASSERT_TRUE(game.thing(true));
        game.tap(game.thing(true));
        if (left > 0) game.tap(game.thing(true));
        EXPECT_EQ(game.left(), left) << "one after another takes its bow";
        game.wait(5);
    }
    game.wait(2);
    EXPECT_TRUE(game.now.completePanel->isShown());
    EXPECT_TRUE(game.now.allStar.at(2)->isShown());
    game.tap(game.now.completePanel->allBelow<Button>().at(1));
    EXPECT_TRUE(game.now.gamesPanel->isShown());
}

TEST(FindTheObject, TheRopeComesBackAndTheHeapStaysBelowTheFrames) {
    Search game;
    game.pull();
    game.wait(3);
    EXPECT_LT(game.now.rope->position().y, 4) << "a child can pull twice";
    game.pull();
    game.wait(8);
    EXPECT_GT(game.now.rope->position().y, 5) << "forty things are enough";
    for (auto& one : game.now.heap->allBelow<HeapThing>()) {
        EXPECT_LT(one->position().y, 3);
        EXPECT_LT(std::abs(one->position().x), mainCamera()->view().max.x);
    }
    Ref<HeapThing> lowest;
    for (auto& one : game.now.heap->allBelow<HeapThing>()) {
        bool isFree = !game.now.isWanted(one->kind) && touchableAt(one->position()) == Ref<Object>(one);
        if (isFree && (!lowest || one->position().y < lowest->position().y)) lowest = one;
    }
    game.press(lowest);
    game.moveTo(Vec2{0, 4.2f});
    game.lift();
    game.waitFor([&] { return !lowest; }, 5);
    game.wait(2);
    EXPECT_LT(game.now.rope->position().y, 4) << "what is thrown far up makes room for others";
}

TEST(FindTheObject, WhatIsWantedIsSoonBackHoweverHighItFlies) {
    Search game;
    game.pull();
    auto thing = game.thing(true);
    thing->object().setPosition({0, 5});
    thing->get<Body>()->speed = {0, 60};  // as the heap throws it up when another is torn out below it
    game.wait(1);
    EXPECT_GT(thing->position().y, 10);
    game.wait(4);
    ASSERT_TRUE(thing);
    EXPECT_LT(thing->position().y, 3);
}

TEST(FindTheObject, TheHeapShrinksWithThePhoneThatIsFolded) {
    Search game;
    setScreenWidth(2400);
    game.wait(0.2f);
    game.pull();
    auto thing = game.thing(false);
    float size = thing->object().localScale().y;
    setScreenWidth(1440);
    game.wait(1);
    EXPECT_LT(thing->object().localScale().y, 0.85f * size) << "else it would rise over the pet";
}

TEST(FindTheObject, AnyChildCanPlayIt) { childPlays("FindTheObject", 300); }

}  // namespace find_the_object
