/*
 * Plays the party by finger, for two children and against the computer, and checks scores, sandals
 * and the ways of the bugs. The bugs come at random, so nextBug waits for one within reach instead
 * of counting on fixed times. Where chance or the screen could matter, a test repeats itself with
 * other widths or random seeds, each time in a fresh scene.
 */
#include "games/arcade/party/bug_smasher/bug_smasher.h"

#include "core/back/back_button.h"
#include "engine/camera.h"
#include "games/arcade/party/party_test.h"

namespace bug_smasher {

/// A bug of that side well within reach.
Ref<Bug> nextBug(Play& play, int side) {
    Ref<Bug> next;
    play.waitFor([&] {
        // The window keeps clear of the hedge and of the outer edges. The loop runs on after a
        // find, so the last bug that fits is taken.
        for (auto& bug : play.all<Bug>())
            if (Vec2 at = bug->position(); bug->side == side && std::abs(at.y) < 3 && std::abs(at.x) > 1.5f && std::abs(at.x) < 6)
                next = bug;
        return bool(next);
    });
    return next;
}

TEST(BugSmasher, TwoChildrenPlayAtTheSameTime) {
    Play play("BugSmasher_TwoPlayers");
    auto& game = *play.first<BugSmasherParty>();
    play.tap(game.screens->selectionPanel->child("TwoPlayers"));
    play.tap(game.laterButtons[1]);
    play.tap(game.laterButtons[1]);
    play.tap(game.formerButtons[1]);
    play.tap(game.screens->startPanel->child("Ready"));
    // From slipper 0, two steps on and one back lead to number 1.
    EXPECT_EQ(game.sandals[1]->picture, Picture("sandal/flower poppy=sea"));
    play.tap(Vec2{-3, 0});  // before the whistle
    EXPECT_EQ(game.sandals[0]->object().localPosition(), Vec2{}) << "at its place again";
    play.wait(4);

    auto left = nextBug(play, 0), right = nextBug(play, 1);
    input::fingerDown(1, mainCamera()->toScreen(left->position()));
    input::fingerDown(2, mainCamera()->toScreen(right->position()));
    play.wait(0.1f);
    EXPECT_FALSE(left || right) << "each finger calls the sandal of its side";
    input::fingerUp(1);
    input::fingerUp(2);
    play.wait(0.1f);

    while (!game.isWon) play.tap(nextBug(play, 1)->position());
    play.wait(0.1f);
    EXPECT_FALSE(play.first<Bug>()) << "the others run away";
    endParty(play, 1, game.nextGame());
}

TEST(BugSmasher, ASandalLeavesTheBugsBehindTheHedgeAlone) {
    Play play("BugSmasher_TwoPlayers");
    auto game = beginParty(play, false);
    for (int side : {0, 1}) {
        auto bug = nextBug(play, side);
        // Stopped, the two bugs stay where they are put, one unit apart with the hedge between
        // them. The tap then brings the left sandal down close to both.
        motion::stopAll(bug);
        bug->setPosition({side == 0 ? -0.5f : 0.5f, 0});
    }
    play.tap(Vec2{-0.6f, 0});
    EXPECT_GT(game->points[0], 0);
    EXPECT_EQ(game->points[1], 0);
}

TEST(BugSmasher, TheSandalsReachTheFarCorners) {
    for (float width : partyScreens) {
        Play play("BugSmasher_TwoPlayers");
        setScreenWidth(width);
        beginParty(play, false);
        auto& sandals = play.first<BugSmasherParty>()->sandals;
        TwoHands hands(outerCorner());
        // Shorter than the 0.25 seconds that a sandal stays down, so both still lie where the
        // fingers are.
        play.wait(0.1f);
        EXPECT_LT(distance(sandals[0]->object().position(), outerCorner()), 0.1f);
        EXPECT_LT(distance(sandals[1]->object().position(), outerCorner() * Vec2{-1, 1}), 0.1f);
    }
}

TEST(BugSmasher, NoBugLeadsAFingerToTheWayBack) {
    for (float width : partyScreens) {
        Play play("BugSmasher_TwoPlayers");
        setScreenWidth(width);
        beginParty(play, false);
        auto wayBack = play.first<DoubleTapToBack>()->get<Collider>();
        // 200 looks, half a second apart, take 100 seconds, in which about a hundred bugs set out
        // on each side.
        for (int moment = 0; moment < 200; moment++) {
            play.wait(0.5f);
            for (auto& bug : play.all<Bug>()) ASSERT_FALSE(wayBack->holds(bug->position()));
        }
    }
}

TEST(BugSmasher, TheComputerIsSlowerThanAChild) {
    Play play("BugSmasher_TwoPlayers");
    auto game = beginParty(play, true);
    play.wait(30);
    float reached = game->points[1];
    EXPECT_GT(reached, 3);
    EXPECT_LT(reached, 18);
    for (int i = 0; i < 20 && !game->isWon; i++) {
        auto bug = nextBug(play, 1);
        play.tap(bug->position());
    }
    // If these taps counted, up to 20 points could be added. The 8 leave room for what the
    // computer hits by itself in the meantime.
    EXPECT_LT(game->points[1], reached + 8) << "a child's finger does nothing there";
    EXPECT_EQ(game->points[0], 0);
}

TEST(BugSmasher, TheComputerSoonJoinsIn) {
    for (int luck = 1; luck <= 8; luck++) {
        Play play("BugSmasher_TwoPlayers");
        // Sown before the party begins, so that each round has its own course of bugs.
        seedRandom(luck);
        auto game = beginParty(play, true);
        play.waitFor([&] { return game->points[1] > 0; }, 22);
    }
}

TEST(BugSmasher, AnyChildCanPlayIt) { childPlays("BugSmasher_TwoPlayers", 600); }

}  // namespace bug_smasher
