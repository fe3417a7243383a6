#include "games/kitchen/thought_feeding/thought_feeding.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace thought_feeding {

using Food = BeltFood;

struct Feeding : Play {
    ThoughtFeedingGame& diner = *ThoughtFeedingGame::instance;
    Feeding() : Play("ThoughtFeeding") {}

    void waitForThoughts() {
        waitFor([&] { return diner.canFeed; }, 15);
    }
    bool isHungry(int place) const { return diner.eatenCount[place] < diner.wishCount[place]; }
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
    void feed(int place, bool wanted = true) { drag(nextFood(place, wanted), diner.eaters[place]->mouth); }
    int eaten() const { return diner.eatenCount[0] + diner.eatenCount[1] + diner.eatenCount[2]; }
    std::string mood(int place) const { return diner.eaters[place]->animator->state(); }
};

TEST(ThoughtFeeding, PlaysToItsReward) {
    Feeding game;
    auto& diner = game.diner;
    game.wait(2);
    game.tap(diner.eaters[1]);  // an impatient child tickles an animal
    EXPECT_EQ(game.mood(1), "giggle");
    game.waitForThoughts();

    game.feed(0, false);
    EXPECT_EQ(game.mood(0), "refuse");
    EXPECT_EQ(game.eaten(), 0);

    auto guests = diner.eaters;
    for (int round = 0; round < diner.rounds; round++) {
        game.waitForThoughts();
        EXPECT_EQ(diner.round, round);
        for (int place : {2, 0, 1}) {
            while (game.isHungry(place)) {
                int before = diner.eatenCount[place];
                game.feed(place);
                EXPECT_EQ(diner.eatenCount[place], before + 1);
            }
            EXPECT_EQ(diner.markers[place][round]->get<Sprite>()->picture, diner.gladMarkers[round]);
            if (place != 2) continue;
            game.wait(2.2f);
            EXPECT_EQ(game.mood(place) == "walk", round + 1 == diner.rounds) << "in the last round each goes home by itself";
        }
    }
    EXPECT_EQ(diner.eaters, guests) << "the same three stay for all rounds";
    game.wait(2.5f);
    EXPECT_EQ(game.mood(1), "walk");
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
    int enough = diner.eatenCount[0];
    game.feed(0);
    EXPECT_EQ(game.mood(0), "refuse") << "it has had enough";
    EXPECT_EQ(diner.eatenCount[0], enough);

    for (int place : {1, 2})
        while (game.isHungry(place)) game.feed(place);
    ASSERT_FALSE(diner.canFeed);
    auto early = game.nextFood(2);
    game.drag(early, diner.eaters[2]->mouth);
    EXPECT_NE(game.mood(2), "refuse") << "nobody thinks of food between the rounds";
    game.waitFor([&] { return !early; }, 4);
}

TEST(ThoughtFeeding, TheHandShowsNothingWhileTheChildCarriesFood) {
    Feeding game;
    auto& hand = game.diner.hand->object();
    game.waitFor([&] { return hand.isShown(); }, 5);
    game.press(game.nextFood(0));
    for (int i = 0; i < 30; i++) {
        game.moveTo(Vec2{-2 + 0.1f * static_cast<float>(i), 1});
        game.wait(0.1f);
        EXPECT_FALSE(hand.isShown());
    }
    game.lift();
    game.waitFor([&] { return hand.isShown(); }, 10);
}

TEST(ThoughtFeeding, AnyChildCanPlayIt) { childPlays("ThoughtFeeding", 600); }

}  // namespace thought_feeding
