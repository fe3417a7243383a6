#include "petcare/kitchen/kitchen.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"

namespace kitchen {

struct Breakfast : Play {
    SceneManagerKitchen& room = *SceneManagerKitchen::instance;
    Breakfast() : Play("Kitchen") { wait(0.5f); }
    Vec2 mouth() const { return room.baby->get<Figure>()->point("mouth"); }
    void putOnBib() {
        drag(room.bibPanel->child(1), mouth());
        wait(0.5f);
    }
    /// The pet wishes for a dish of the menu, by its number.
    void waitForWish(int least, int most) {
        waitFor(
            [&] {
                return room.wish && room.wish->parent() == room.buttonPanel && room.wish->index() >= least &&
                       room.wish->index() <= most;
            },
            12);
    }
    void feed(const Ref<Object>& food) {
        for (int bites = 0; bites < 4 && food->isShown(); bites++) {
            drag(food, mouth());
            wait(1.5f);
        }
    }
    void eatWish() {
        waitForWish(0, 4);
        int dish = room.wish->index();
        tap(room.wish);
        wait(0.5f);
        feed(room.allFoods.at(dish));
    }
    /// Puts what the pet wishes onto the table and taps whatever asks for it, until something stands ready.
    void make(int dish) {
        waitForWish(dish, dish);
        tap(room.wish);
        wait(0.5f);
        for (int taps = 0; taps < 20 && room.table; taps++) {
            auto& step = room.table->step();
            if (step.panel && step.panel->isShown()) {
                drag(room.wish ? room.wish : step.panel->child(0), Vec2{-2, -3});
                wait(0.5f);
            }
            tap(room.table->step().thing);
            wait(3.5f);
        }
    }
};

TEST(Kitchen, BreakfastPaysASmiley) {
    Breakfast game;
    auto& room = game.room;
    int smileys = GameManager::instance->gameData.TotalSmiley;
    game.putOnBib();
    EXPECT_TRUE(room.buttonPanel->isShown());
    game.eatWish();
    EXPECT_EQ(room.activityCount, 1);
    game.make(5);
    game.tap(game.first<Drink>());
    EXPECT_EQ(room.activityCount, 2);
    game.eatWish();
    game.waitFor([&] { return GameManager::instance->gameData.TotalSmiley == smileys + 1; }, 5);
    game.waitFor([&] { return !room.coinCanvas->isShown(); }, 10);
    game.make(6);
    game.tap(game.first<Drink>());
    game.eatWish();
    game.make(7);
    game.feed(findObject("ToastFood"));
    EXPECT_EQ(room.activityCount, 0);
}

TEST(Kitchen, ThePetWantsWhatItThinksOf) {
    Breakfast game;
    auto& room = game.room;
    game.putOnBib();
    game.waitForWish(0, 4);
    int other = (room.wish->index() + 1) % 5;
    game.tap(room.buttonPanel->child(other));
    game.wait(0.5f);
    auto food = room.allFoods.at(other)->get<Food>();
    for (int times = 0; times < 4; times++) {
        EXPECT_FALSE(room.baby->plays("Baby_Crying"));
        game.drag(food, game.mouth());
        game.wait(0.5f);
    }
    EXPECT_EQ(food->foodIndex, 0u);
    EXPECT_TRUE(room.baby->plays("Baby_Crying")) << "asked too often";

    game.tap(room.buttonPanel->child(5));
    game.wait(0.5f);
    auto milks = room.table->step().panel;
    int wrong = (room.wish->index() + 1) % 4;
    game.drag(milks->child(wrong), Vec2{-2, -3});
    game.wait(2);
    EXPECT_TRUE(milks->isShown());
}

TEST(Kitchen, TheNapkinWipesTheCrumbsAway) {
    Breakfast game;
    game.putOnBib();
    game.waitForWish(0, 4);
    int dish = game.room.wish->index();
    game.tap(game.room.wish);
    game.wait(0.5f);
    game.drag(game.room.allFoods.at(dish), game.mouth());
    EXPECT_EQ(game.room.allFoodCrumbs.at(0)->colour.a, 1);
    game.drag(game.first<Napkin>(), game.mouth());
    game.wait(1.1f);
    EXPECT_EQ(game.room.allFoodCrumbs.at(0)->colour.a, 0);
}

TEST(Kitchen, AnyChildCanPlayIt) { childPlays("Kitchen", 600); }

}  // namespace kitchen
