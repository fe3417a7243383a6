#include <gtest/gtest.h>

#include "core/back/back_button.h"
#include "core/game_manager/game_manager.h"
#include "engine/collider.h"
#include "engine/play.h"
#include "engine/window.h"
#include "games/dressup/nail_salon/match/hand_match.h"

namespace nail_salon {

namespace {

void scribble(Play& game, Vec2 nail) {
    game.press(nail + Vec2{-1.4f, 2.6f});
    for (int i = 1; i < 18; i++) game.moveTo(nail + Vec2{i % 2 ? 1.4f : -1.4f, 2.6f - i * 0.31f});
    game.lift();
    game.wait(0.2f);
}

/// Plays by the hint, as a child that does what the hand shows, but always takes something wrong first.
void playNail(Play& game) {
    auto& match = *HandMatch::instance;
    auto& salon = *FreeDesign::instance;
    for (int moves = 0; moves < 60 && salon.nail; moves++) {
        auto move = salon.help->next();
        if (!move.thing) {
            game.wait(0.3f);
        } else if (move.goal) {
            game.drag(move.thing->position(), move.goal->position());
            game.wait(0.4f);
        } else {
            game.wait(1.2f);
            auto choice = move.thing->get<NailChoice>();
            if (choice) NailTools::instance->take(choice->index ^ 1);
            moves % 2 && choice ? game.drag(move.thing, salon.nail) : game.tap(move.thing);
            game.wait(0.5f);
        }
    }
    EXPECT_TRUE(match.isNailDone);
}

}  // namespace

struct NailMatch : testing::TestWithParam<int> {};

TEST_P(NailMatch, PlaysToItsReward) {
    Play game("ZadEvezUraveMatchGamePlay", [] { chosenLevel = GetParam(); });
    game.wait(1.5f);
    auto& match = *HandMatch::instance;
    auto& salon = *FreeDesign::instance;
    int before = GameManager::instance->gameData.TotalSmiley;

    game.tap(salon.nails[0]);
    game.wait(1.5f);
    auto& tools = *NailTools::instance;
    Vec2 nail = salon.nail->position();
    for (int i = 0; i < 2; i++) {
        game.tap(match.nailGoal);
        game.wait(0.5f);
    }
    EXPECT_FALSE(salon.nail->surface->hasPainted) << "a closer look at the goal leaves no paint";
    auto paint = paintIn(levels()[GetParam()].nails[0]);
    game.tap(tools.paletteOf(paint.first)->content->child(paint.second ^ 1));
    scribble(game, nail);
    game.tap(findObject("EraserTool"));
    game.drag(nail + Vec2{0, 2}, nail - Vec2{0, 2});
    EXPECT_EQ(tools.shownPalette(), paint.first) << "that was another colour";
    tools.take(paint.second);
    scribble(game, nail);
    scribble(game, nail);
    ASSERT_GT(tools.shownPalette(), paint.first);
    for (int i = 0; i < 15; i++) tools.take(i % 10);
    onBackKey();
    game.wait(0.5f);
    onBackKey();
    game.wait(0.5f);
    ASSERT_TRUE(salon.nail) << "the child has thought better of it";
    onBackKey();
    game.wait(0.5f);
    game.tap(findObject("LeaveNail"));
    game.wait(1.5f);
    EXPECT_EQ(match.finishedNails, 0);
    EXPECT_FALSE(salon.nails[0]->isDecorated());

    for (auto& nail : salon.nails) {
        game.tap(nail);
        game.waitFor([&] { return salon.nail && !salon.isBusy(); });
        playNail(game);
        game.waitFor([&] { return !salon.isBusy() && !salon.nail; });
        auto& wanted = levels()[GetParam()].nails[salon.numberOf(nail)].data;
        EXPECT_EQ(nail->laid->children().size(), wanted.size()) << "what is wrong goes with the last right one";
    }
    EXPECT_EQ(GameManager::instance->gameData.TotalSmiley, before + 10);
    game.waitFor([&] { return match.menuButton->isActive(); });
    game.tap(match.menuButton);
    game.waitFor("ZadEvezUraveMatchMenu");
}

TEST(NailMatchPaint, AnyScribbleFillsANailWithinTwentyStrokes) {
    Play game("ZadEvezUraveMatchGamePlay");
    game.wait(1.5f);
    auto& salon = *FreeDesign::instance;
    auto& tools = *NailTools::instance;
    for (int scribble = 0; scribble < 20; scribble++) {
        game.tap(salon.nails[1]);
        game.wait(2);
        ASSERT_TRUE(tools.palettes[0]->object().isShown());
        game.tap(salon.help->next().thing);
        int strokes = 0;
        for (; strokes < 20 && tools.palettes[0]->object().isShown(); strokes++) {
            auto anywhere = [&] { return salon.nail->position() + Vec2{randomFloat(-1.6f, 1.6f), randomFloat(-2.8f, 2.8f)}; };
            game.press(anywhere());
            for (int i = 0; i < 4; i++) game.moveTo(anywhere());
            game.lift();
            game.wait(0.1f);
        }
        EXPECT_FALSE(tools.palettes[0]->object().isShown()) << "after " << strokes << " strokes of scribble " << scribble;
        game.tap(findObject("WholeHand"));
        game.wait(0.5f);
        game.tap(findObject("LeaveNail"));
        game.wait(1.5f);
    }
}

TEST(NailMatchPaint, TheHandLeadsEvenTheThinnestBrushToTheEnd) {
    Play game("ZadEvezUraveMatchGamePlay");
    game.wait(1.5f);
    auto& salon = *FreeDesign::instance;
    auto& tools = *NailTools::instance;
    game.tap(salon.nails[1]);
    game.wait(2);
    tools.brushSizeSlider->value = 0;
    game.tap(salon.help->next().thing);
    for (int strokes = 0; strokes < 40 && tools.palettes[0]->object().isShown(); strokes++) {
        auto stroke = salon.help->next();
        game.drag(stroke.thing->position(), stroke.goal->position());
        game.wait(0.1f);
    }
    EXPECT_FALSE(tools.palettes[0]->object().isShown());
}

TEST(NailMatchHand, AsksBeforeItsFinishedNailsAreLost) {
    Play game("ZadEvezUraveMatchGamePlay");
    game.wait(1.5f);
    auto& salon = *FreeDesign::instance;
    game.tap(salon.nails[0]);
    game.waitFor([&] { return salon.nail && !salon.isBusy(); });
    playNail(game);
    game.waitFor([&] { return !salon.isBusy() && !salon.nail; });
    for (int i = 0; i < 2; i++) {
        onBackKey();
        game.wait(0.5f);
        EXPECT_EQ(HandMatch::instance->handQuestion->isShown(), i == 0);
    }
    for (int i = 0; i < 2; i++) game.tap(findFirst<BackButton>());
    game.wait(0.5f);
    game.tap(findObject("LeaveHand"));
    game.waitFor("ZadEvezUraveMatchMenu");
}

TEST(NailMatchHand, BothHandsChangeTheirSkinAndNoNailOpensUnderACloserLook) {
    Play game("ZadEvezUraveMatchGamePlay", [] { chosenLevel = 1; });
    game.wait(1.5f);
    auto& salon = *FreeDesign::instance;
    auto& match = *HandMatch::instance;
    game.tap(findObject("SkinButton"));
    game.wait(0.5f);
    game.tap(findObject("Skins")->child(3));
    EXPECT_EQ(salon.skin->picture, salon.skins[3]);
    EXPECT_EQ(match.goalPlace->child("Hand/Skin")->get<Sprite>()->picture, salon.skin->picture);
    for (bool isClose : {true, false}) {
        game.tap(match.goalFrame);
        game.wait(0.5f);
        game.tap(salon.nails[3]->position());
        game.wait(1);
        EXPECT_EQ(static_cast<bool>(salon.nail), !isClose);
    }
}

TEST(NailMatchHand, TheGoalComesBackToAFoldedPhoneWithTheHand) {
    Play game("ZadEvezUraveMatchGamePlay", [] { setScreenWidth(2400); });
    game.wait(1.5f);
    auto& salon = *FreeDesign::instance;
    auto& goal = HandMatch::instance->goalFrame->object();
    game.tap(salon.nails[0]);
    game.wait(1.5f);
    setScreenWidth(1440);
    game.wait(0.5f);
    EXPECT_FALSE(goal.isActive());
    salon.closeNail();
    game.wait(1.5f);
    EXPECT_TRUE(goal.isActive());
}

INSTANTIATE_TEST_SUITE_P(Levels, NailMatch, testing::Range(0, 15));

}  // namespace nail_salon
