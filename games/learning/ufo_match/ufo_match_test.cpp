#include "games/learning/ufo_match/ufo_match.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/play.h"
#include "engine/test_sight.h"

namespace ufo_match {

Ref<Ufo> ufoFor(Play& game, const Ref<UfoItem>& item, bool fits = true) {
    for (auto& ufo : game.all<Ufo>())
        if ((ufo->colour() == item->colour) == fits) return ufo;
    return nullptr;
}

/// Those that the child can take now: aliens on board cannot be touched.
std::vector<Ref<UfoItem>> itemsOnTheGround(Play& game) {
    auto items = game.all<UfoItem>();
    std::erase_if(items, [](auto& item) { return !item->template get<Box>() || !item->template get<Box>()->isOn(); });
    return items;
}

TEST(UfoMatch, PlaysToItsReward) {
    Play game("UfoMatch");
    auto& space = *game.first<UfoMatchGame>();
    game.tap(Vec2{0, 0.8f});  // an impatient child taps a UFO
    std::set<int> colours(space.ufoColours.begin(), space.ufoColours.end());
    std::set<int> patterns(space.ufoPatterns.begin(), space.ufoPatterns.end());
    EXPECT_EQ(colours.size() + patterns.size(), 6u) << "all UFOs look different";

    for (int stage = 0; stage < 7; stage++) {
        game.waitFor([&] { return space.roundCount == stage && itemsOnTheGround(game).size() == 3; });
        auto items = itemsOnTheGround(game);
        if (stage == 0) {
            Vec2 home = items[0]->position();
            game.drag(items[0], ufoFor(game, items[0], false)->position());
            game.waitFor([&] { return !items[0]->isMoving && distance(items[0]->position(), home) < 0.001f; }, 3);
            EXPECT_EQ(items[0]->isDropped, false) << "what is offered to a UFO of another colour glides home";
        }
        for (auto& item : items) {
            auto ufo = ufoFor(game, item);
            game.drag(item, ufo->position());
            EXPECT_EQ(ufo->dropCount, stage + 1);
        }
        if (stage == 1) {
            auto ufo = ufoFor(game, items[0]);
            game.wait(1.5f);
            game.tap(ufo->alien->position() + Vec2{0, 1});
            EXPECT_EQ(ufo->alien->state(), "giggle");
        }
    }
    game.waitFor([&] { return space.endCircle->isShown(); });
    for (auto& ufo : game.all<Ufo>()) EXPECT_GT(ufo->position().y, 10) << "each has flown away for good";
    game.waitFor("MiniGame");
}

TEST(UfoMatch, ShowsNoWayThatTheChildHasGone) {
    Play game("UfoMatch");
    for (int i = 0; i < 3; i++) {
        game.waitFor([&] { return !itemsOnTheGround(game).empty(); });
        auto item = itemsOnTheGround(game)[0];
        game.drag(item, ufoFor(game, item)->position());
    }
    game.wait(0.1f);
    EXPECT_FALSE(game.first<UfoMatchGame>()->hand->object().isShown());
}

TEST(UfoMatch, EveryChildTellsTheColoursApart) {
    Play game("UfoMatch");
    EXPECT_GT(leastDifference(game.first<UfoMatchGame>()->colours), 25);
}

TEST(UfoMatch, AnyChildCanPlayIt) { childPlays("UfoMatch", 600); }

}  // namespace ufo_match
