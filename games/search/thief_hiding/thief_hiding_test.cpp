#include "games/search/thief_hiding/thief_hiding.h"

#include <gtest/gtest.h>

#include "engine/audio_source.h"
#include "engine/play.h"

namespace thief_hiding {

using Hideout = ThiefHidingGame;

/// A shut one.
Ref<Shutters> windowWith(Hideout& hideout, bool thief) {
    for (auto& window : hideout.windows)
        if (window->object().isShown() && bool(window->thief()) == thief) return window;
    return nullptr;
}

TEST(ThiefHiding, PlaysToItsReward) {
    Play game("ThiefHiding");
    auto& hideout = *game.first<Hideout>();
    game.tap(Vec2{0, 0});  // an impatient child taps the chase
    game.waitFor([&] { return hideout.isIntroOver; }, 20);
    game.tap(hideout.windows[0]);
    EXPECT_TRUE(hideout.windows[0]->object().isShown()) << "nobody opens before they hide";

    for (int round = 1; round <= hideout.rounds; round++) {
        game.waitFor([&] { return hideout.isPlaying; }, 10);
        auto& station = *hideout.station;
        auto nobody = windowWith(hideout, false);
        game.tap(nobody);
        game.wait(1.2f);
        EXPECT_FLOAT_EQ(station.gate->position().x, station.position().x) << "the gate stays shut";

        auto window = windowWith(hideout, true);
        game.tap(window);
        EXPECT_TRUE(nobody->object().isShown()) << "one window at a time";
        game.drag(window->thief(), nobody);
        game.wait(0.7f);
        EXPECT_TRUE(window->object().isShown()) << "the thief is back, and hides again";

        for (int caught = 1; caught <= 3; caught++) {
            auto next = windowWith(hideout, true);
            game.tap(next);
            game.wait(1);
            game.tap(next->thief());  // he wriggles, and can be taken out of that
            game.drag(next->thief(), hideout.station);
            game.wait(0.7f);
            EXPECT_EQ(station.freeRoom, caught % 3);
            EXPECT_FALSE(hideout.isThiefOnHisWay);
            game.wait(1.5f);
        }
        EXPECT_EQ(hideout.roundsDone, round);
        game.waitFor([&] { return !hideout.isPlaying; }, 12);
    }
    game.waitFor("MiniGame", 7);
}

TEST(ThiefHiding, QuickHandsCatchAllThreeInARow) {
    Play game("ThiefHiding");
    auto& hideout = *game.first<Hideout>();
    game.waitFor([&] { return hideout.isPlaying; }, 30);
    for (int caught = 0; caught < 3; caught++) {
        auto window = windowWith(hideout, true);
        game.tap(window);
        game.drag(window->thief(), hideout.station);
    }
    game.wait(0.6f);
    EXPECT_EQ(hideout.roundsDone, 1);
}

TEST(ThiefHiding, AnEmptyWindowLeavesTheGateAlone) {
    Play game("ThiefHiding");
    auto& hideout = *game.first<Hideout>();
    auto gateIsHeard = [&] {
        return std::ranges::any_of(findAll<AudioSource>(),
                                   [&](auto& source) { return source->isPlaying() && source->clip == hideout.gateSound; });
    };
    game.waitFor([&] { return hideout.isPlaying; }, 30);
    auto window = windowWith(hideout, true);
    game.tap(window);
    EXPECT_TRUE(gateIsHeard());
    game.drag(window->thief(), hideout.station);
    game.wait(2.5f);
    ASSERT_FALSE(gateIsHeard()) << "it is shut again";
    game.tap(windowWith(hideout, false));
    EXPECT_FALSE(gateIsHeard());
}

TEST(ThiefHiding, AnyChildCanPlayIt) { childPlays("ThiefHiding", 600); }

TEST(ThiefHiding, AHandShowsAWindowToAChildThatStandsStill) {
    Play game("ThiefHiding");
    auto& hideout = *game.first<Hideout>();
    game.waitFor([&] { return hideout.isPlaying; }, 30);
    game.waitFor([&] { return hideout.help->isShown(); }, 6);
    game.tap(hideout.help->tap->position());
    EXPECT_FALSE(hideout.help->isShown());
    game.wait(7);
    EXPECT_TRUE(hideout.hand->object().isShown()) << "it shows the way to the tower";
    EXPECT_FALSE(hideout.help->isShown()) << "one hand is enough";
}

}  // namespace thief_hiding
