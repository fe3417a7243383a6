#include "games/arcade/bug_tap/bug_tap.h"

#include <gtest/gtest.h>

#include "engine/collider.h"
#include "engine/play.h"
#include "engine/touch.h"

namespace bug_tap {

struct BugTap : testing::Test {
    Play game{"BugTap"};

    size_t bugs() { return game.all<PaintBug>().size(); }
    /// One in the middle of the paper, with others around it.
    Ref<PaintBug> bugAmongOthers() {
        Ref<PaintBug> found;
        game.waitFor([&] {
            for (auto& bug : game.all<PaintBug>())
                if (Rect::around({}, {8, 6}).holds(bug->position()) && touchableAt(bug->position()) == Ref<Object>(bug) &&
                    neighbours(bug).size() > 1)
                    found = bug;
            return bool(found);
        });
        return found;
    }
    std::vector<Ref<PaintBug>> neighbours(Ref<PaintBug> of) {
        auto all = game.all<PaintBug>();
        std::erase_if(all, [&](auto& bug) { return bug == of || distance(bug->position(), of->position()) > 3; });
        return all;
    }
};

TEST_F(BugTap, ATappedBugScaresOthersAndTwoNewOnesCome) {
    EXPECT_EQ(bugs(), 2);
    auto bug = bugAmongOthers();
    auto others = neighbours(bug);
    size_t before = bugs();
    bug->pressed();
    EXPECT_EQ(bugs(), before + 2);
    EXPECT_FALSE(bug->get<Collider>()->isOn());
    EXPECT_TRUE(bug->splash->isShown());

    Vec2 splat = bug->position();
    game.wait(0.9f);
    EXPECT_EQ(bug->position(), splat) << "what is left of it stays where it is";
    game.waitFor([&] { return !bug; }, 0.2f);
    game.waitFor([&] { return std::ranges::none_of(others, [](auto& other) { return bool(other); }); }, 1.2f);
}

TEST_F(BugTap, FingersHitCrawlingBugs) {
    for (int hits = 0; hits < 10; hits++) {
        auto bug = bugAmongOthers();
        game.tap(bug);
        EXPECT_TRUE(std::ranges::any_of(game.all<PaintBug>(), [](auto& one) { return one->splash->isShown(); }));
        game.wait(1);
    }
}

TEST_F(BugTap, ThePaintBringsTheDrawingToLifeAgainAndAgain) {
    auto& things = game.first<BugTapGame>()->drawing;
    auto isAllShown = [&] { return std::ranges::all_of(things, [](auto& thing) { return thing->isShown(); }); };
    for (int picture = 0; picture < 2; picture++) {
        while (!isAllShown()) {
            game.tap(bugAmongOthers());
            game.wait(0.3f);
        }
        game.wait(2.2f);  // those that were there have run off
        EXPECT_GE(bugs(), 4) << "they come without a pause";
        game.waitFor([&] { return std::ranges::none_of(things, [](auto& thing) { return thing->isShown(); }); }, 8);
    }
}

TEST_F(BugTap, TheHandStaysOnABugForAWhile) {
    auto& hand = game.first<BugTapGame>()->help->tap;
    int hands = 0;
    for (int time = 0; time < 400; time++) {
        Vec2 before = hand->position();
        game.wait(0.1f);
        hands += distance(before, hand->position()) > 0.5f;
    }
    EXPECT_LT(hands, 10) << "in 40 seconds";
}

TEST_F(BugTap, TheyComeFromTheCornersHoweverLongItGoes) {
    game.wait(900);
    for (auto& bug : game.all<PaintBug>()) EXPECT_GT(std::abs(bug->from.y), 6.6f) << "the largest would be seen";
    EXPECT_LT(bugs(), 40);
}

TEST(BugTapAtRandom, AnyChildCanPlayIt) { childPlays("BugTap", 600); }

}  // namespace bug_tap
