#include "games/matching/arrange_by_size/arrange_by_size.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace arrange_by_size {

struct ArrangeBySize : testing::Test {
    Play game{"ArrangeBySize"};
    ArrangeBySizeGame& stand = *game.first<ArrangeBySizeGame>();

    void waitUntilDealt() {
        game.waitFor([&] { return stand.fruits[0]->isWorking() && stand.fruits[0]->get<Box>()->isOn(); }, 6);
    }
    void refuse(Ref<Drag> fruit, Ref<Drop> dish) {
        game.drag(fruit, dish);
        game.waitFor([&] { return fruit->isMoving; }, 1);
        game.waitFor([&] { return !fruit->isMoving && distance(fruit->position(), fruit->homePlace) < 0.001f; }, 2);
    }
};

TEST_F(ArrangeBySize, PlaysToItsReward) {
    game.tap(Vec2{0, -3});  // an impatient child
    for (int round = 0; round < 3; round++) {
        waitUntilDealt();
        auto dishes = stand.chosen->dishes;
        for (size_t i = 0; i < 4; i++) EXPECT_EQ(dishes[i]->sprite->isOn(), i == 0) << "only the first shadow is seen";
        refuse(stand.fruits[1], dishes[0]);
        for (size_t i = 0; i < 4; i++) {
            game.drag(stand.fruits[i], dishes[i]);
            EXPECT_EQ(dishes[i]->sprite->picture, dishes[i]->fruit);
        }
        game.waitFor([&] { return stand.roundCount == round + 1; }, 1);
    }
    game.wait(4);  // the guest has come and eaten
    for (auto& shelf : stand.shelves)
        for (auto& dish : shelf->dishes) EXPECT_EQ(dish->object().localScale(), dish->defaultScale) << "what was put there stays";
    game.waitFor("MiniGame");
}

TEST_F(ArrangeBySize, TheThirdFruitIsAlwaysTheLastAndNoneComesTwice) {
    game.wait(0.1f);
    auto drawn = stand.waiting;
    EXPECT_EQ(std::set<int>(drawn.begin(), drawn.end()).size(), 3u);
    for (size_t left : {2, 1, 0}) {
        waitUntilDealt();
        EXPECT_EQ(stand.waiting.size(), left);
        if (left > 0) {
            EXPECT_EQ(stand.waiting.back(), drawn[2]);
        }
        auto dishes = stand.chosen->dishes;
        for (size_t i = 0; i < 4; i++) game.drag(stand.fruits[i], dishes[i]);
        game.wait(0.6f);
    }
}

TEST_F(ArrangeBySize, ADishOfAnotherShelfRefusesTheFruit) {
    waitUntilDealt();
    for (auto& shelf : stand.shelves)
        if (shelf != stand.chosen) refuse(stand.fruits[2], shelf->dishes[2]);
}

TEST(ArrangeBySizeAtRandom, AnyChildCanPlayIt) { childPlays("ArrangeBySize", 600); }

}  // namespace arrange_by_size
