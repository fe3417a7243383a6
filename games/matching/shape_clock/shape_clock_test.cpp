#include "games/matching/shape_clock/shape_clock.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace shape_clock {

Ref<Hollow> hollowFor(Play& game, Ref<Shape> shape, bool fits = true) {
    for (auto& hollow : game.all<Hollow>())
        if (!hollow->ownItem && (hollow->whole == shape->get<Sprite>()->picture) == fits) return hollow;
    return nullptr;
}

TEST(ShapeClock, PlaysToItsReward) {
    Play game("ShapeClock");
    auto& clock = *game.first<ShapeClockGame>();
    game.tap(Vec2{0, 0.8f});
    EXPECT_EQ(clock.animator->state(), "peek") << "it opens an eye for an impatient child";
    game.waitFor([&] { return game.all<Shape>().size() == 4; });

    auto shape = game.first<Shape>();
    Vec2 home = shape->position();
    game.drag(shape, hollowFor(game, shape, false));
    game.waitFor([&] { return !shape->isMoving && distance(shape->position(), home) < 0.001f; }, 3);
    EXPECT_EQ(clock.dropCount, 0) << "a shape in the wrong hollow glides home";
    EXPECT_EQ(clock.animator->state(), "yuck");

    for (int placed = 1; placed <= 12; placed++) {
        game.waitFor([&] { return game.first<Shape>() && hollowFor(game, game.first<Shape>()); });
        game.drag(game.first<Shape>(), hollowFor(game, game.first<Shape>()));
        game.waitFor([&] { return clock.roundCount * 4 + clock.dropCount == placed; }, 2);
    }
    game.waitFor(
        [&] {
            return std::ranges::all_of(clock.sleepers,
                                       [](auto& one) { return one->template get<Animator>()->state() == "dance"; });
        },
        2);  // all are out of bed
    game.waitFor("MiniGame");
}

TEST(ShapeClock, TheHandComesBackToAChildThatNeedsIt) {
    Play game("ShapeClock");
    auto& clock = *game.first<ShapeClockGame>();
    auto isShown = [&] { return clock.hand->object().isShown(); };
    game.waitFor(isShown, 5);
    game.drag(game.first<Shape>(), hollowFor(game, game.first<Shape>()));
    game.waitFor([&] { return !isShown(); }, 1);
    game.wait(4);
    EXPECT_FALSE(isShown()) << "it has time to think";
    game.waitFor(isShown, 2);
    EXPECT_TRUE(clock.hand->thing == Ref<Object>(game.first<Shape>())) << "it shows the next shape";
    game.tap(game.first<Shape>());
    game.wait(0.1f);
    EXPECT_FALSE(isShown());
    game.waitFor(isShown, 2);
}

TEST(ShapeClock, AnyChildCanPlayIt) { childPlays("ShapeClock", 600); }

}  // namespace shape_clock
