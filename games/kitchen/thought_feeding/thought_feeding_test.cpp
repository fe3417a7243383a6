#include "games/kitchen/thought_feeding/thought_feeding.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace thought_feeding {

using Food = BeltFood;

struct Feeding : Play {
    SceneManagerThoughtBubbleEating& diner = *SceneManagerThoughtBubbleEating::instance;
    Feeding() : Play("ThoughtFeeding") {}

    void waitForThoughts() {
        waitFor([&] { return diner.isThoughtFoodEnable; }, 15);
    }
    bool isHungry(int place) const { return diner.bubbleTickCount[place] < diner.noOfItemInABubble[place]; }
    bool isWanted(Ref<Food> food, int place) const { return food->get<Sprite>()->picture == diner.food[place]; }
    /// One that this animal thinks of, or does not think of.
    Ref<Food> foodInReach(int place, bool wanted = true) {
        for (auto& food : all<Food>())
            if (std::abs(food->position().x) < 5 && !food->isDropped && food->get<Box>()->isOn() &&
                isWanted(food, place) == wanted)
                return food;
        return nullptr;
    }
    Ref<Food> nextFood(int place, bool wanted = true) {
        waitFor([&] { return bool(foodInReach(place, wanted)); });
        return foodInReach(place, wanted);
    }
    void feed(int place, bool wanted = true) { drag(nextFood(place, wanted), diner.animal[place]->mouth); }
    bool isAnyHungry() const { return isHungry(0) || isHungry(1) || isHungry(2); }
    /// Whoever can have what rides by.
    int nextToFeed() {
        int next = -1;
        waitFor([&] {
            for (int place : {2, 0, 1})
                if (isHungry(place) && foodInReach(place)) next = place;
            return next >= 0;
        });
        return next;
    }
    int eaten() const { return diner.bubbleTickCount[0] + diner.bubbleTickCount[1] + diner.bubbleTickCount[2]; }
    std::string mood(int place) const { return diner.animal[place]->animator->state(); }
};

TEST(ThoughtFeeding, PlaysToItsReward) {
    Feeding game;
    auto& diner = game.diner;
    game.wait(2);
    game.tap(diner.animal[1]);  // an impatient child tickles an animal
    EXPECT_EQ(game.mood(1), "giggle");
    game.waitForThoughts();

    game.feed(0, false);
    EXPECT_EQ(game.mood(0), "eating_wrongfood");
    EXPECT_EQ(game.eaten(), 0);

    for (int round = 0; round < diner.roundNo; round++) {
        game.waitForThoughts();
        EXPECT_EQ(diner.roundIndex, round);
        while (game.isAnyHungry()) {
            int place = game.nextToFeed(), before = diner.bubbleTickCount[place];
            game.feed(place);
            EXPECT_EQ(diner.bubbleTickCount[place], before + 1);
            EXPECT_EQ(diner.emojis[place][round]->isShown(), !game.isHungry(place));
        }
    }
    game.waitFor([&] { return diner.cake->position().x < 0.1f; }, 6);
    game.wait(1.2f);
    for (int bite = 0; bite < 2; bite++) {
        game.tap(diner.cake);
        game.wait(0.6f);
    }
    game.waitFor("MiniGame");
}

TEST(ThoughtFeeding, FoodThatNobodyEatsTumblesAway) {
    Feeding game;
    auto& diner = game.diner;
    game.waitForThoughts();
    auto dropped = game.nextFood(0);
    game.drag(dropped, Vec2{-2.15f, 3.2f});
    game.waitFor([&] { return !dropped; }, 4);
    EXPECT_EQ(game.eaten(), 0);

    while (game.isHungry(0)) game.feed(0);
    int enough = diner.bubbleTickCount[0];
    game.wait(1.5f);
    game.feed(0);
    EXPECT_EQ(game.mood(0), "eating_wrongfood") << "it has had enough";
    EXPECT_EQ(diner.bubbleTickCount[0], enough);
    float height = diner.animal[0]->position().y;
    game.wait(0.2f);
    EXPECT_NE(diner.animal[0]->position().y, height) << "it leaps on, and does not hang in the air";

    for (int place : {1, 2})
        while (game.isHungry(place)) game.feed(place);
    ASSERT_FALSE(diner.isThoughtFoodEnable);
    auto early = game.nextFood(2);
    game.drag(early, diner.animal[2]->mouth);
    EXPECT_NE(game.mood(2), "eating_wrongfood") << "nobody thinks of food between the rounds";
    game.waitFor([&] { return !early; }, 4);
}

TEST(ThoughtFeeding, AnyChildCanPlayIt) { childPlays("ThoughtFeeding", 600); }

}  // namespace thought_feeding
