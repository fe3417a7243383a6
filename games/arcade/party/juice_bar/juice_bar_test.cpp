#include "games/arcade/party/juice_bar/juice_bar.h"

#include "games/arcade/party/party_test.h"

namespace juice_bar {

using Fruit = Sliceable;

/// In the middle of the view, where a child sees them.
std::vector<Ref<Fruit>> inSight(Play& play, int side) {
    std::vector<Ref<Fruit>> seen;
    for (auto& one : play.all<Fruit>())
        if (one->side == side && one->isWhole && one->position().y > -2.5f) seen.push_back(one);
    return seen;
}

/// One finger swipes from place to place, in two frames.
void swipe(Play& play, Vec2 from, Vec2 to) {
    play.press(from);
    play.moveTo(to);
    play.lift();
}

TEST(FruitNinjaTwoPlayer, PlaysToTheNextGame) {
    Play play("FruitNinja_TwoPlayer");
    auto game = beginParty(play, false);
    while (!game->isWon) {
        play.waitFor([&] { return !inSight(play, 0).empty(); });
        auto next = inSight(play, 0).front();
        if (!next->isBomb) swipe(play, next->position() + Vec2{-0.9f, 0.6f}, next->position() + Vec2{0.9f, -0.6f});
        play.wait(0.2f);
    }
    EXPECT_EQ(game->points[0], 20);
    for (auto& late : play.all<Fruit>()) late->beCut();
    EXPECT_EQ(game->points[0], 20) << "the game is decided";
    endParty(play, 0, game->nextGame());
}

TEST(FruitNinjaTwoPlayer, AFingerThatWipesFromTheCountDownOnCutsToo) {
    Play play("FruitNinja_TwoPlayer");
    play.tap(play.first<PartyManager>()->screens->selectionPanel->child("TwoPlayers"));
    play.tap(play.first<PartyManager>()->screens->startPanel->child("Ready"));
    play.press(Vec2{-5, 0});
    for (int i = 0; i < 60; i++) play.moveTo(Vec2{i % 2 ? -5.f : -2.f, 0});
    EXPECT_GT(play.first<PartyManager>()->points[0], 0);
}

TEST(FruitNinjaTwoPlayer, OneQuickSwipeCutsAllOnItsWay) {
    Play play("FruitNinja_TwoPlayer");
    beginParty(play, false);
    auto& game = *play.first<JuiceBarParty>();
    game.stopCalls();
    for (auto& one : play.all<Fruit>()) one->destroy();
    for (float x : {-5.f, -3.4f, -1.8f}) copyAt(game.thrower->fruit, {x, 0}, game.halves[0]);
    swipe(play, Vec2{-6.2f, 0.2f}, Vec2{-0.6f, 0.2f});
    EXPECT_EQ(game.points, (std::vector<float>{3, 0}));

    auto bomb = copyAt(game.thrower->bomb, {3, 0}, game.halves[1])->get<Fruit>();
    bomb->side = 1;
    game.points[1] = 1;
    play.tap(bomb);
    EXPECT_EQ(game.points[1], 0) << "nobody has less than none";
    play.wait(4);
    EXPECT_TRUE(play.all<Fruit>().empty()) << "what fell is gone";
}

TEST(FruitNinjaTwoPlayer, AFlickThatEndsInTheWinningFruitIsFollowedByTheParty) {
    Play play("FruitNinja_TwoPlayer");
    beginParty(play, false);
    auto& game = *play.first<JuiceBarParty>();
    game.stopCalls();
    for (auto& one : play.all<Fruit>()) one->destroy();
    game.points[0] = 19;
    copyAt(game.thrower->fruit, {-3, 0}, game.halves[0]);
    // It comes down beside the fruit, and is in it only as it lifts.
    input::fingerDown(0, mainCamera()->toScreen({-5, 0}));
    game::step();
    input::fingerMoved(0, mainCamera()->toScreen({-3, 0}));
    input::fingerUp(0);
    game::step();
    EXPECT_TRUE(game.isWon);
    endParty(play, 0, game.nextGame());
}

TEST(FruitNinjaTwoPlayer, IsFairToBothSides) {
    expectFair("FruitNinja_TwoPlayer", [](Play& play, int side) -> std::optional<Vec2> {
        for (auto& one : inSight(play, side))
            if (!one->isBomb) return one->position();
        return {};
    });
}

TEST(FruitNinjaTwoPlayer, TheComputerLeavesTimeToWin) {
    Play play("FruitNinja_TwoPlayer");
    auto game = beginParty(play, true);
    auto& hand = play.first<JuiceBarParty>()->aiPointer;
    Sliceable::onSliced.listen(game.get(), [&](Ref<Fruit> cut) {
        EXPECT_LT(distance(cut->position(), hand->position()), 0.3f) << "its blade goes through the fruit";
    });
    play.press(Vec2{3.3f, 0});  // on its half
    play.wait(45);
    play.lift();
    EXPECT_GT(game->points[1], 3);
    EXPECT_LT(game->points[1], 20);
    play.waitFor([&] { return game->isWon; }, 300);
}

TEST(FruitNinjaTwoPlayer, AnyChildCanPlayIt) { childPlays("FruitNinja_TwoPlayer", 600); }

}  // namespace juice_bar
