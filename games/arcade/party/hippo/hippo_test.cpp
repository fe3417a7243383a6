#include "games/arcade/party/hippo/hippo.h"

#include "games/arcade/party/party_test.h"

namespace hippo {

using Item = RopeItem;

/// Waits for something that hangs right above the side's hippo, or well beside it.
Ref<Item> waitForItem(Play& play, int side, bool isFood, bool isAbove = true) {
    auto middle = play.first<HippoParty>()->hippos[side]->collider->bounds().middle().x;
    Ref<Item> found;
    play.waitFor([&] {
        for (auto& item : play.all<Item>()) {
            float away = item->position().x - middle;
            bool isThere = isAbove ? std::abs(away) < 0.4f : away > 1.3f && away < 1.8f;
            if (item->side == side && item->isFood == isFood && item->isOnRope() && isThere) found = item;
        }
        return bool(found);
    });
    return found;
}

TEST(HippoGame, OnlyFoodOfTheOwnSideCounts) {
    Play play("HippoGame");
    beginParty(play, false);
    auto& game = *play.first<HippoParty>();
    auto feed = [&](int side, bool isFood) {
        play.waitFor([&] { return game.hippos[side]->collider->isOn(); });
        waitForItem(play, side, isFood);
        play.tap(game.hippos[side]);
        play.wait(1.8f);
    };
    play.tap(game.hippos[0]);  // an impatient child
    EXPECT_EQ(game.hippos[0]->animator->state(), "hippo_disgusted");

    auto flicked = waitForItem(play, 0, true, false);
    play.tap(flicked);
    play.wait(1.5f);
    EXPECT_FALSE(flicked);
    feed(0, false);
    EXPECT_EQ(game.points, (std::vector<float>{0, 0}));

    play.waitFor([&] { return game.hippos[1]->collider->isOn(); });
    play.tap(waitForItem(play, 1, true));  // the food itself will do, too
    play.wait(1.8f);
    EXPECT_EQ(game.points, (std::vector<float>{0, 1}));

    while (!game.isWon) feed(0, true);
    EXPECT_EQ(game.points, (std::vector<float>{10, 1}));
    endParty(play, 0, "BugSmasher_TwoPlayers");
}

TEST(HippoGame, FoodThatIsTouchedAboveAHippoIsEatenEvenWhileItChews) {
    Play play("HippoGame");
    beginParty(play, false);
    auto& game = *play.first<HippoParty>();
    auto first = waitForItem(play, 0, true);
    auto second = copyAt(game.items[0], first->position() - Vec2{1, 0});
    play.tap(first);
    play.tap(second);
    play.wait(2);
    EXPECT_EQ(game.points[0], 2);
}

TEST(HippoGame, WhoTriesTheLessonIsNotToldThatItWasWrong) {
    Play play("HippoGame");
    auto& game = *play.first<HippoParty>();
    play.tap(game.screens->selectionPanel->child("TwoPlayers"));
    play.wait(1);
    play.tap(game.hippos[0]);
    EXPECT_EQ(game.hippos[0]->animator->state(), "happy");
}

TEST(HippoGame, BothSidesGetTheirThingsInTheSameRhythm) {
    for (float width : partyScreens) {
        Play play("HippoGame");
        setScreenWidth(width);
        beginParty(play, false);
        auto& hippos = play.first<HippoParty>()->hippos;
        int above[2] = {0, 0};
        for (int moment = 0; moment < 200; moment++) {
            play.wait(0.1f);
            for (auto& item : play.all<Item>()) above[item->side] += hippos[item->side]->isBelow(*item);
        }
        EXPECT_GT(above[0], 60) << "there is something to eat most of the time";
        EXPECT_NEAR(above[0], above[1], 25);
    }
}

TEST(HippoGame, TheComputerEatsSlowerThanAChild) {
    Play play("HippoGame");
    auto game = beginParty(play, true);
    for (int second = 0; second < 25; second++) {
        play.tap(Vec2{3.3f, -2});  // its hippo
        play.wait(1);
    }
    EXPECT_GT(game->points[1], 1);
    EXPECT_LT(game->points[1], 8);
    play.waitFor([&] { return game->isWon; }, 200);
}

TEST(HippoGame, AnyChildCanPlayIt) { childPlays("HippoGame", 600); }

}  // namespace hippo
