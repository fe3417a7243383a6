#include "games/arcade/party/cow_milking/cow_milking.h"

#include "games/arcade/party/party_test.h"

namespace cow_milking {

Vec2 teat(const CowStall& stall, int number) { return stall.cowMilk.at(number)->position() - Vec2{0, 0.8f}; }

void fillPail(MilkingCowManager& game, int side) {
    game.stalls[side]->score = 99;
    game.fill(*game.stalls[side]);
}

TEST(MilkCow, PlaysToTheNextGame) {
    Play play("MilkCowMain");
    auto game = play.first<MilkingCowManager>();
    play.tap(game->screens->selectionPanel->child("TwoPlayers"));
    play.tap(game->screens->startPanel->child("Ready"));
    play.wait(0.7f);
    auto& stalls = game->stalls;
    EXPECT_TRUE(stalls[0]->isHinting() && stalls[1]->isHinting());
    {
        TwoHands hands(teat(*stalls[0], 0), teat(*stalls[0], 2));  // both on one cow
        play.wait(0.1f);
    }
    EXPECT_EQ(stalls[0]->score, 2);
    EXPECT_FALSE(stalls[0]->isHinting());

    for (int i = 0; !game->isWinPopUpOn; i++) {
        Vec2 tip = teat(*stalls[1], i % 3);
        bool knowsOnlyTaps = game->fillBarIncreaseValue[1] < 1 && stalls[1]->score < 40;
        knowsOnlyTaps ? play.tap(tip) : play.drag(tip, tip - Vec2{0, 1.7f});
        play.tap(teat(*stalls[0], 1));  // a slower child
        auto fruits = play.all<Fruit>();
        if (i % 2) std::ranges::reverse(fruits);
        for (auto& fruit : fruits) {
            if (!fruit || !fruit->get<Collider>()->isOn()) continue;
            auto& stall = *fruit->object().getAbove<CowStall>();
            int kind = fruit->kind;
            play.wait(0.5f);
            kind % 2 ? play.tap(fruit) : play.drag(fruit, stall.cow);
            play.wait(0.9f);
            EXPECT_EQ(stall.milk, stall.flavours.at(kind)) << "as the child has chosen";
        }
        if (i == 35) {
            EXPECT_EQ(game->fillBarIncreaseValue[1], 1);
            play.wait(2.5f);
        }
    }
    EXPECT_EQ(game->fillBarIncreaseValue, (std::vector<float>{3, 4})) << "a cow gives more to who is behind";
    int slower = stalls[0]->score;
    play.tap(teat(*stalls[0], 0));
    EXPECT_EQ(stalls[0]->score, slower) << "the game is decided";
    endParty(play, 1, "FireCrackerTwoPlayer");
}

TEST(MilkCow, WhoeverIsBusyWithAPailBathesInTheEnd) {
    for (float busy : {0.5f, 0.9f, 1.5f}) {  // the cow eats, the next pail comes, the guest still drinks
        Play play("MilkCowMain");
        auto game = play.first<MilkingCowManager>();
        beginParty(play, false);
        for (int pail = 0; pail < 3; pail++) {
            fillPail(*game, 1);
            play.wait(3);
        }
        fillPail(*game, 0);
        play.wait(busy);
        fillPail(*game, 1);
        ASSERT_TRUE(game->isWinPopUpOn);
        play.wait(3);
        for (auto& stall : game->stalls)
            for (auto& one : stall->drinkers) {
                EXPECT_EQ(one->get<Animator>()->state(), "bath") << "after " << busy << " s";
                EXPECT_LT(distance(one->position(), stall->bucket()->position()), 3);
            }
    }
}

TEST(MilkCow, AFruitMayStillBeHeldWhenTheBathBegins) {
    Play play("MilkCowMain");
    auto game = play.first<MilkingCowManager>();
    beginParty(play, false);
    for (int pail = 0; pail < 3; pail++) {
        fillPail(*game, 1);
        play.waitFor([&] { return game->stalls[1]->canTap; });
    }
    fillPail(*game, 0);
    play.waitFor([&] { return play.first<Fruit>() != nullptr; });
    play.press(play.first<Fruit>());
    fillPail(*game, 1);
    play.lift();
    play.wait(3);
    for (auto& one : game->stalls[0]->drinkers) EXPECT_EQ(one->get<Animator>()->state(), "bath");
}

TEST(MilkCow, TheComputerBeginsWithTheChildAndIsSlower) {
    Play play("MilkCowMain");
    auto game = beginParty(play, true);
    auto& stalls = play.first<MilkingCowManager>()->stalls;
    play.tap(teat(*stalls[1], 0));
    play.wait(3);
    EXPECT_EQ(stalls[1]->score, 0);
    play.tap(teat(*stalls[0], 0));
    play.wait(11);
    EXPECT_TRUE(stalls[0]->isHinting()) << "after a rest the hand comes back";
    EXPECT_GE(stalls[1]->score, 25);
    EXPECT_LE(stalls[1]->score, 52);
    play.waitFor([&] { return game->isWinPopUpOn; }, 400);
    int end = stalls[1]->score;
    play.wait(3);
    EXPECT_EQ(stalls[1]->score, end);
}

TEST(MilkCow, IsFairToBothSides) {
    expectFair("MilkCowMain", [](Play& play, int side) -> std::optional<Vec2> {
        auto& stall = *play.first<MilkingCowManager>()->stalls[side];
        if (!stall.canTap) return {};
        return teat(stall, randomInt(0, 3));
    });
}

TEST(MilkCow, AnyChildCanPlayIt) { childPlays("MilkCowMain", 600); }

}  // namespace cow_milking
