#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/collider.h"
#include "engine/play.h"
#include "games/dressup/nail_salon/match/hand_item_selector_match_menu.h"

namespace nail_salon {

namespace {

/// Plays by the hint, as a child that does what the hand shows.
void playNail(Play& game) {
    auto& match = *HandItemSelectorMatchMenu::instance;
    auto& salon = *HandItemSelector::instance;
    auto& tools = *MenuItemSelector::instance;
    for (int moves = 0; moves < 60 && salon.nail; moves++) {
        auto move = salon.help->next();
        if (!move.thing) {
            game.wait(0.3f);
        } else if (move.goal) {
            game.drag(move.thing, move.goal->position());
            game.wait(0.4f);
        } else if (move.thing == Ref<Object>(salon.nail->surface)) {
            Vec2 nail = salon.nail->position();
            game.press(nail + Vec2{-1.4f, 2.6f});
            for (int i = 1; i < 18; i++) game.moveTo(nail + Vec2{i % 2 ? 1.4f : -1.4f, 2.6f - i * 0.31f});
            game.lift();
            game.wait(0.2f);
        } else if (move.thing == tools.scaleSlider->knob || move.thing == tools.colorSlider->knob) {
            bool isSize = move.thing == tools.scaleSlider->knob;
            auto& slider = isSize ? tools.scaleSlider : tools.colorSlider;
            float half = slider->length / 2;
            game.press(slider->position() - Vec2{half, 0});
            for (int i = 0; i <= 40 && slider->object().isActive(); i++)
                game.moveTo(slider->position() + Vec2{half * (i / 20.f - 1), 0});
            game.lift();
            game.wait(0.2f);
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
    SELECTEDLEVELDATA = GetParam();
    Play game("ZadEvezUraveMatchGamePlay");
    game.wait(1.5f);
    auto& match = *HandItemSelectorMatchMenu::instance;
    auto& salon = *HandItemSelector::instance;
    int before = GameManager::instance->gameData.TotalSmiley;

    game.tap(salon.nails[0]);
    game.wait(1.5f);
    auto& tools = *MenuItemSelector::instance;
    Vec2 nail = salon.nail->position();
    game.drag(nail + Vec2{0, 2}, nail - Vec2{0, 2});
    game.tap(findObject("EraserTool"));
    game.drag(nail + Vec2{0, 2}, nail - Vec2{0, 2});
    EXPECT_EQ(tools.openTab(), static_cast<int>(match.paintIn(levels()[GetParam()].fdata[0]).first)) << "it is not painted yet";
    game.tap(findObject("WholeHand"));
    game.wait(1.5f);
    EXPECT_EQ(match.NailMatchingProgress, 0) << "a nail that was left is not finished";

    for (auto& nail : salon.nails) {
        game.tap(nail);
        game.waitFor([&] { return salon.nail && !salon.isBusy(); });
        playNail(game);
        game.waitFor([&] { return !salon.isBusy() && !salon.nail; });
    }
    EXPECT_EQ(GameManager::instance->gameData.TotalSmiley, before + 10);
    game.waitFor([&] { return match.menuButton->isActive(); });
    game.tap(match.menuButton);
    game.waitFor("ZadEvezUraveMatchMenu");
}

INSTANTIATE_TEST_SUITE_P(Levels, NailMatch, testing::Range(0, 15));

}  // namespace nail_salon
