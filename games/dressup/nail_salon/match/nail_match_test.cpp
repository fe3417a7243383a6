#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "core/game_manager/game_manager.h"
#include "engine/collider.h"
#include "engine/play.h"
#include "games/dressup/nail_salon/match/hand_match.h"
#include "games/dressup/nail_salon/match/singing_nail.h"
#include "games/dressup/nail_salon/paint_gestures.h"

namespace nail_salon {

namespace {

/// A level whose hand has come in.
struct MatchGame : Play {
    explicit MatchGame(int level) : Play((SELECTEDLEVELDATA = level, "ZadEvezUraveMatchGamePlay")) { wait(1.5f); }
    HandMatch& match = *HandMatch::instance;
    FreeDesign& salon = *FreeDesign::instance;
};

/// Plays by the hint, as a child that does what the hand shows, or only looks on once the nail is finished.
void playNail(Play& game, bool looksOn = false) {
    auto& match = *HandMatch::instance;
    auto& salon = *FreeDesign::instance;
    for (int moves = 0; moves < 60 && salon.nail && !(looksOn && match.motif->isWaiting()); moves++) {
        auto move = salon.help->next();
        if (!move.thing) {
            game.wait(0.3f);
        } else if (move.goal) {
            game.drag(move.thing, move.goal->position());
            game.wait(0.4f);
        } else if (move.thing == Ref<Object>(salon.nail->surface)) {
            paintNail(game);
        } else {
            game.wait(1.2f);
            game.tap(move.thing);
            game.wait(0.5f);
        }
    }
    EXPECT_TRUE(match.isNailComplete);
}

}  // namespace

struct NailMatch : testing::TestWithParam<int> {};

TEST_P(NailMatch, PlaysToItsReward) {
    MatchGame game(GetParam());
    auto& match = game.match;
    auto& salon = game.salon;
    int before = GameManager::instance->gameData.TotalSmiley;

    for (auto& nail : salon.nails) {
        game.tap(nail);
        game.waitFor([&] { return salon.nail && !salon.isBusy(); });
        playNail(game);
        game.waitFor([&] { return !salon.isBusy() && !salon.nail; });
        game.tap(nail);
        EXPECT_FALSE(salon.nail) << "a finished nail sounds, and does not open";
    }
    EXPECT_EQ(GameManager::instance->gameData.TotalSmiley, before + 10);
    EXPECT_LE(std::ranges::count(salon.owner->object().children(), "Worn", &Object::name), 1) << "one hat over the other";
    touchAll(game);  // both hands sing
    game.waitFor([&] { return match.menuButton->isActive(); });
    for (auto& one : game.all<SingingNail>()) {
        game.tap(one);
        EXPECT_FALSE(salon.nail) << "finished nails sound, and do not open";
    }
    game.tap(match.menuButton);
    game.waitFor("ZadEvezUraveMatchMenu");
}

TEST(NailMatchPaint, AnotherColourAndAnUnfinishedNailDoNotCount) {
    MatchGame game(4);
    auto& match = game.match;
    auto& salon = game.salon;
    game.tap(salon.nails[0]);
    game.wait(1.5f);
    auto& tools = *NailTools::instance;
    Vec2 nail = salon.nail->position();
    for (int i = 0; i < 2; i++) {
        game.tap(match.nailRef);
        game.wait(0.5f);
    }
    EXPECT_FALSE(salon.nail->surface->hasPainted) << "a closer look at the goal leaves no paint";
    auto paint = match.paintIn(levels()[4].fdata[0]);
    game.tap(tools.paletteOf(paint.first)->content->child(paint.second ^ 1));
    paintNail(game);
    game.tap(findObject("EraserTool"));
    game.drag(nail + Vec2{0, 2}, nail - Vec2{0, 2});
    EXPECT_EQ(tools.openTab(), paint.first) << "that was another colour";
    tools.take(paint.second);
    paintNail(game);
    paintNail(game);
    ASSERT_GT(tools.openTab(), paint.first);
    for (int i = 0; i < 15; i++) tools.take(i % 10);
    game.tap(findObject("WholeHand"));
    game.wait(1.5f);
    EXPECT_EQ(match.nailMatchingProgress, 0) << "a nail that was left is not finished";
    EXPECT_TRUE(salon.nails[0]->surface->hasPainted) << "but it keeps its paint";
}

TEST(NailMatchPaint, WhatLayOnANailDoesItsPartAlsoForAChildThatOnlyLooksOn) {
    for (int level : {0, 1, 3, 4, 7, 14}) {  // worn, a light, a rocket, rain, a carpet, eaten
        MatchGame game(level);
        game.tap(game.salon.nails[0]);
        game.wait(1.5f);
        playNail(game, true);
        ASSERT_TRUE(game.match.motif->isWaiting());
        game.waitFor([&] { return !game.salon.nail; }, 20);
        EXPECT_EQ(game.match.nailMatchingProgress, 1);
    }
}

TEST(NailMatchPaint, AnyScribbleFillsANailWithinTwentyStrokes) {
    MatchGame game(0);
    auto& salon = game.salon;
    auto& tools = *NailTools::instance;
    for (int scribble = 0; scribble < 20; scribble++) {
        salon.nails[1]->surface->resetBoard();
        salon.nails[1]->surface->hasPainted = false;
        game.tap(salon.nails[1]);
        game.wait(2);
        ASSERT_TRUE(tools.allItemHolder[0]->object().isShown());
        game.tap(salon.help->next().thing);
        int strokes = 0;
        for (; strokes < 20 && tools.allItemHolder[0]->object().isShown(); strokes++) {
            auto anywhere = [&] { return salon.nail->position() + Vec2{randomFloat(-1.6f, 1.6f), randomFloat(-2.8f, 2.8f)}; };
            game.press(anywhere());
            for (int i = 0; i < 4; i++) game.moveTo(anywhere());
            game.lift();
            game.wait(0.1f);
        }
        EXPECT_FALSE(tools.allItemHolder[0]->object().isShown()) << "after " << strokes << " strokes of scribble " << scribble;
        game.tap(findObject("WholeHand"));
        game.wait(1.5f);
    }
}

INSTANTIATE_TEST_SUITE_P(Levels, NailMatch, testing::Range(0, 15));

}  // namespace nail_salon
