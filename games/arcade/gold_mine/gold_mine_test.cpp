/*
 * Plays the GoldMine scene through simulated taps and waits, and reads the game's public state to
 * judge it. The hook's state tells the tests when a tap can shoot, and the result panel tells them
 * when a play is over. Two tests place finds or a rat by hand to get one exact situation, while
 * the others play the scene from its start.
 */
#include "games/arcade/gold_mine/gold_mine.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"

namespace gold_mine {

using Hook = GoldMineGame::Hook;

void waitForHook(Play& play, GoldMineGame& game) {
    play.waitFor([&] { return game.hook == Hook::swinging; }, 20);
}

TEST(GoldMine, PlaysToItsReward) {
    Play play("GoldMine");
    auto& game = *play.first<GoldMineGame>();
    play.tap(Vec2{3, -3});
    waitForHook(play, game);
    EXPECT_EQ(play.all<MineFind>().size(), 14);

    // Each lantern that is out adds half the darkness: 0.5 after the first, 1 after both, and 0.5
    // again once the second is pressed anew.
    for (auto [lantern, darkness] : {std::pair{0, 0.5f}, {1, 1.f}, {1, 0.5f}}) {
        play.tap(game.lanterns[lantern]);
        EXPECT_EQ(game.hook, Hook::swinging) << "a lantern does not shoot";
        play.wait(0.6f);
        EXPECT_FLOAT_EQ(game.darkness->colour.a, darkness);
    }

    while (!game.isSecondPart) {
        // Taps are placed from the camera, so they still land in view when it has moved to the
        // second part.
        play.tap(mainCamera()->position() + Vec2{2, -3});
        play.wait(0.5f);
    }
    play.wait(1);
    EXPECT_EQ(game.darkness->colour.a, 0) << "the second part begins with all its lights";
    int before = game.total();
    play.waitFor(
        [&] {
            if (game.hook == Hook::swinging) play.tap(mainCamera()->position() + Vec2{2, -3});
            return game.result->isShown();
        },
        120);
    EXPECT_GE(game.total(), before) << "what the first part has brought is safe";
    play.waitFor("MiniGame", 12);
}

TEST(GoldMine, ARatTakesTheTwoOldestFinds) {
    Play play("GoldMine");
    auto& game = *play.first<GoldMineGame>();
    waitForHook(play, game);
    for (int i = 0; i < 3; i++) {
        auto find = copyAt(game.findTemplate, game.firstCarPlaces[i]->position(), game.train)->get<MineFind>();
        // The count and the loot list must grow together, since the rat's theft is checked in
        // both.
        game.counts[0]++;
        game.newLoot.push_back(find);
    }
    auto newest = game.newLoot.back();
    auto rat = copyAt(game.ratTemplate, {0, -2}, game.mine)->get<MineFind>();
    rat->spot = {0, -2};
    // No shot was fired here, so the state is set by hand before bring() gets the rat.
    game.hook = Hook::shot;
    game.bring(rat);
    play.waitFor([&] { return !rat; }, 15);
    ASSERT_EQ(game.newLoot.size(), 1);
    EXPECT_EQ(game.newLoot[0], newest);
    EXPECT_EQ(game.counts[0], 1);
    EXPECT_EQ(game.hook, Hook::swinging);
}

TEST(GoldMine, AShotBringsWhatTheSwingingHookTouches) {
    Play play("GoldMine");
    auto& game = *play.first<GoldMineGame>();
    waitForHook(play, game);
    // With the mine emptied, only the find placed at the hook can be brought in.
    for (auto& find : play.all<MineFind>()) find->object().destroy();
    auto near = copyAt(game.findTemplate, game.rope->hook()->position(), game.mine);
    play.wait(0.1f);
    EXPECT_EQ(game.hook, Hook::swinging) << "it only swings past";
    play.tap(Vec2{2, -3});
    play.wait(0.2f);
    EXPECT_EQ(near->parent(), game.rope->hook());
}

TEST(GoldMine, WhoShootsAtRandomBringsHomeFourFinds) {
    int good = 0;
    for (int seed = 1; seed <= 10; seed++) {
        Play play("GoldMine");
        seedRandom(seed);
        auto& game = *play.first<GoldMineGame>();
        while (!game.result->isShown()) {
            waitForHook(play, game);
            play.wait(randomFloat(0.2f, 2));
            play.tap(mainCamera()->position() + Vec2{1, -3});
            play.waitFor([&] { return game.hook == Hook::swinging || game.result->isShown(); }, 40);
        }
        // Adds one for each seed with four finds or more; at least six of the ten must get there.
        good += game.total() >= 4;
    }
    EXPECT_GT(good, 5);
}

TEST(GoldMine, AnyChildCanPlayIt) { childPlays("GoldMine", 400); }

}  // namespace gold_mine
