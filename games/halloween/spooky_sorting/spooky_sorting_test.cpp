#include "games/halloween/spooky_sorting/spooky_sorting.h"

#include <gtest/gtest.h>

#include "engine/figure.h"
#include "engine/play.h"

namespace spooky_sorting {

using Item = ServedThing;
using Machine = HungryMachine;

struct SpookySorting : testing::Test {
    Play game{"SpookySorting"};
    SpookySortingGame& kitchen = *game.first<SpookySortingGame>();

    Ref<Item> served() {
        Ref<Item> item;
        game.waitFor([&] {
            for (auto& one : game.all<Item>())
                if (!one->isDropped && one->get<Collider>()->isOn()) item = one;
            return bool(item);
        });
        return item;
    }
    Ref<Object> mouth(ItemKind kind) {
        for (auto& machine : game.all<Machine>())
            if (machine->kind == kind) return machine->mouth;
        return nullptr;
    }
    void sortNext() {
        auto item = served();
        game.drag(item, mouth(item->kind)->position());
    }
};

TEST_F(SpookySorting, PlaysToItsReward) {
    game.tap(Vec2{0.1f, 0});  // an impatient child knocks at the fridge
    game.waitFor([&] { return bool(game.first<Item>()); }, 8.2f);
    game.tap(game.first<Item>()->position());
    EXPECT_FALSE(game.first<Item>()->isDragged) << "it is still growing";

    auto item = served();
    Vec2 home = item->position();
    game.drag(item, mouth(item->kind == ItemKind::food ? ItemKind::cloth : ItemKind::food)->position());
    EXPECT_EQ(served(), item);
    EXPECT_LT(distance(item->position(), home), 0.001f) << "the wrong machine does not want it";
    EXPECT_EQ(kitchen.dropCount, 0);

    for (int sorted = 1; sorted <= 12; sorted++) {
        sortNext();
        EXPECT_EQ(kitchen.dropCount, sorted);
        if (sorted % 4 || sorted == 12) continue;
        game.wait(0.7f);
        EXPECT_GT(kitchen.mummyFigure->position().x, -7) << "it walks off, and is seen doing so";
        game.waitFor([&] { return kitchen.skeleton->isShown(); }, 4.4f);
        EXPECT_LT(kitchen.mummyFigure->position().x, -10) << "it hides from the mummy";
    }
    int onShelves = 0;
    for (auto& machine : game.all<Machine>())
        for (auto& slot : machine->shelves) onShelves += static_cast<int>(slot->children().size());
    EXPECT_EQ(onShelves, 6);
    game.waitFor([&] { return kitchen.skeleton->isShown(); }, 8);
    game.wait(0.4f);
    float rim = findObject("Basket")->get<Collider>()->bounds().max.y;
    EXPECT_GT(kitchen.skeleton->get<Figure>()->faceArea().middle().y, rim) << "it looks out before it hops out";
    game.waitFor("MiniGame", 25);
}

TEST_F(SpookySorting, FoodThatFindsNoShelfStaysAndCounts) {
    for (auto& machine : game.all<Machine>()) machine->shelves.clear();
    kitchen.menu.at(0) = kitchen.foods[0];
    auto cheese = served();
    game.drag(cheese, mouth(ItemKind::food)->position());
    game.wait(1);
    EXPECT_LT(distance(cheese->position(), mouth(ItemKind::food)->position()), 0.1f);
    EXPECT_EQ(kitchen.dropCount, 1);
}

TEST_F(SpookySorting, BothStoriesLeadToTheReward) {
    bool hasFlooded = false, hasBurst = false;
    for (uint64_t luck = 1; luck < 12 && !(hasFlooded && hasBurst); luck++) {
        served();
        auto& kitchen = *game.first<SpookySortingGame>();
        kitchen.dropCount = 11;
        seedRandom(luck);
        sortNext();
        game.waitFor([&] { return kitchen.skeleton->isShown(); }, 12);
        bool bursts = kitchen.machines->state() == "burst";
        (bursts ? hasBurst : hasFlooded) = true;
        std::string joy = bursts ? "proud" : "swim";
        game.waitFor([&] { return kitchen.skeletonFigure->state() == joy; }, 8);
        game.tap(kitchen.skeleton);
        game.wait(2);
        EXPECT_EQ(kitchen.skeletonFigure->state(), joy) << "it is still glad after a giggle";
        game.waitFor("MiniGame", 4);
        openScene("SpookySorting");
        game.waitFor("SpookySorting");
    }
    EXPECT_TRUE(hasFlooded);
    EXPECT_TRUE(hasBurst);
}

TEST_F(SpookySorting, TheMummyPushesItsTableOnWhenItIsTapped) {
    auto& cook = kitchen.mummyFigure;
    game.waitFor([&] { return cook->position().x > -6; }, 5);
    EXPECT_FALSE(findObject("Stowaway")) << "it has hidden before the mummy comes";
    EXPECT_EQ(cook->state(), "push");
    game.tap(cook);
    EXPECT_EQ(cook->state(), "push") << "it would slide along";
    served();
    game.tap(cook);
    EXPECT_EQ(cook->state(), "giggle");
}

TEST(SpookySortingAtRandom, AnyChildCanPlayIt) { childPlays("SpookySorting", 600); }

}  // namespace spooky_sorting
