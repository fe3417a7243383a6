#include "petcare/cup_cake/cup_cake.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/interface/button.h"
#include "engine/play.h"

namespace cup_cake {

struct Bakery : Play {
    CupCakeGame& room = *CupCakeGame::instance;
    Bakery() : Play("CupCake") { wait(1); }
    /// Does what the helping hand would show, or waits.
    void follow() {
        auto move = room.help->next();
        if (move.goal)
            drag(move.thing, move.goal);
        else if (move.thing)
            tap(move.thing);
        wait(0.7f);
    }
    void followUntil(const std::function<bool()>& isThere) {
        for (int moves = 0; moves < 90 && !isThere(); moves++) follow();
        ASSERT_TRUE(isThere());
    }
    bool isAt(const char* panel) const {
        return findObject(panel) && room.table->step().panel == findObject(panel) && !room.table->isBusy;
    }
    Ref<Object> offer(const char* panel, int index) const { return findObject(panel)->allBelow<Offer>().at(index); }
};

TEST(CupCake, PlaysUntilTheCakeIsEaten) {
    Bakery game;
    auto& data = GameManager::instance->gameData;
    int smileys = data.TotalSmiley;
    game.followUntil([&] { return game.room.isDecorated; });
    EXPECT_EQ(data.TotalSmiley, smileys);
    game.followUntil([&] { return !game.room.cake->object().isShown(); });
    game.waitFor([&] { return data.TotalSmiley == smileys + 1; }, 6);
    game.wait(3);
    EXPECT_GT(game.room.progressBar->fill, 0.99f);
    ASSERT_TRUE(game.room.thought);
    game.waitFor([&] { return bool(game.room.help->next().thing); }, 10);
    game.follow();
    auto nextRoom = game.room.nextGamePopUp;
    ASSERT_TRUE(nextRoom->object().isShown());
    game.tap(nextRoom->object().getBelow<Button>());
    game.waitFor([] { return CupCakeGame::instance && !CupCakeGame::instance->isDecorated; });
}

TEST(CupCake, ChoicesCanChangeUntilTheDoughIsMixed) {
    Bakery game;
    auto bowl = game.room.table->step().pictured.at(0);
    game.drag(game.offer("Bowls", 1), Vec2{4, 2.4f});
    game.wait(1);
    EXPECT_FALSE(game.room.table->nextButton->isShown()) << "it was not put on the table";
    game.drag(game.offer("Bowls", 1), game.room.bowl->position());
    game.wait(1);
    Picture first = bowl->picture;
    game.drag(game.offer("Bowls", 3), game.room.bowl->position());
    game.wait(1.5f);
    EXPECT_FALSE(bowl->picture == first);
    game.tap(game.room.table->nextButton);
    game.wait(1);
    EXPECT_TRUE(game.isAt("Flours"));
    EXPECT_FALSE(game.room.table->nextButton->isShown());
    game.tap(game.room.table->previousButton);
    game.wait(1);
    EXPECT_TRUE(game.isAt("Bowls"));
    game.followUntil([&] { return game.isAt("Mixers") && game.room.table->nextButton->isShown(); });
    EXPECT_FALSE(game.room.table->previousButton->isShown());
}

TEST(CupCake, NothingIsTakenFromAPanelThatLeaves) {
    Bakery game;
    game.drag(game.offer("Bowls", 1), game.room.bowl->position());
    game.wait(1);
    game.press(game.offer("Bowls", 3));
    game.room.table->goOn();  // with the other hand
    game.moveTo(game.room.bowl->position());
    game.lift();
    game.wait(4);
    EXPECT_TRUE(game.isAt("Flours"));
    EXPECT_FALSE(game.room.table->nextButton->isShown()) << "a bowl is no flour";
}

/// One hand has tapped it, the other one the arrow.
TEST(CupCake, WhatHopsWhileItsPanelLeavesHangsInItsPlaceAgain) {
    Bakery game;
    auto& table = *game.room.table;
    game.followUntil([&] { return game.isAt("Eggs"); });
    game.drag(game.offer("Eggs", 1), game.room.bowl->position());
    game.waitFor([&] { return table.nextButton->isShown(); }, 8);
    game.wait(0.5f);
    auto egg = game.offer("Eggs", 0);
    Vec2 place = egg->position();
    game.tap(egg);
    game.wait(0.1f);
    table.goOn();
    game.wait(1);
    table.goBack();
    game.wait(1);
    EXPECT_LT(distance(egg->position(), place), 0.01f);
}

/// Wherever a child has got to: the hand comes soon, and who does what it shows gets there.
TEST(CupCake, TheHandHelpsFromAnywhere) {
    for (int seed = 1; seed <= 4; seed++) {
        SCOPED_TRACE(seed);
        Bakery game;
        seedRandom(seed);
        auto anywhere = [] { return Vec2{randomFloat(-4.4f, 4.4f), randomFloat(-4, 3.2f)}; };
        for (int i = 0; i < 40 * seed; i++) {
            game.press(anywhere());
            game.moveTo(anywhere());
            game.lift();
            game.wait(randomFloat(0, 1));
        }
        game.waitFor([&] { return game.room.help->isShown(); }, 10);
        game.followUntil([&] { return bool(game.room.thought); });
    }
}

TEST(CupCake, AnyChildCanPlayIt) { childPlays("CupCake", 400); }

}  // namespace cup_cake
