#include "games/kitchen/thought_feeding/thought_feeding.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace thought_feeding {

using Food = BeltFood;

struct Feeding : Play {
    ThoughtFeedingGame& diner = *ThoughtFeedingGame::instance;
    Feeding() : Play("ThoughtFeeding") {}

    void waitForThoughts() {
        waitFor([&] { return diner.isThoughtFoodEnable; }, 15);
    }
    bool isHungry(int place) const { return diner.bubbleTickCount[place] < diner.noOfItemInABubble[place]; }
    bool isWanted(Ref<Food> food, int place) const { return food->get<Sprite>()->picture == diner.food[place]; }
    /// Waits for one that this animal thinks of, or does not think of.
    Ref<Food> nextFood(int place, bool wanted = true) {
        Ref<Food> found;
        waitFor([&] {
            for (auto& food : all<Food>())
                if (std::abs(food->position().x) < 5 && !food->isDropped && food->get<Box>()->isOn() &&
                    isWanted(food, place) == wanted)
                    found = food;
            return bool(found);
        });
        return found;
    }
    void feed(int place, bool wanted = true) { drag(nextFood(place, wanted), diner.animal[place]->mouth); }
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

    auto guests = diner.animal;
    for (int round = 0; round < diner.roundNo; round++) {
        game.waitForThoughts();
        EXPECT_EQ(diner.roundIndex, round);
        for (int place : {2, 0, 1}) {
            while (game.isHungry(place)) {
                int before = diner.bubbleTickCount[place];
                game.feed(place);
                EXPECT_EQ(diner.bubbleTickCount[place], before + 1);
            }
            EXPECT_EQ(diner.emojis[place][round]->get<Sprite>()->picture, diner.emojiActive[round]);
        }
    }
    EXPECT_EQ(diner.animal, guests) << "the same three stay for all rounds";
    game.wait(2.5f);
    EXPECT_EQ(game.mood(1), "walk") << "and go home when they have had enough";
    game.waitFor("MiniGame", 8);
}

TEST(ThoughtFeeding, FoodThatNobodyEatsTumblesAway) {
    Feeding game;
    auto& diner = game.diner;
    game.waitForThoughts();
    auto dropped = game.nextFood(0);
    game.drag(dropped, Vec2{-2.15f, 4});
    game.waitFor([&] { return !dropped; }, 4);
    EXPECT_EQ(game.eaten(), 0);

    while (game.isHungry(0)) game.feed(0);
    int enough = diner.bubbleTickCount[0];
    game.feed(0);
    EXPECT_EQ(game.mood(0), "eating_wrongfood") << "it has had enough";
    EXPECT_EQ(diner.bubbleTickCount[0], enough);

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
