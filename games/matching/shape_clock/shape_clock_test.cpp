#include "games/matching/shape_clock/shape_clock.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace shape_clock {

using Shape = ShapeMatchClockDragItem;
using Hollow = ShapeMatchClockDropItem;

Ref<Hollow> hollowFor(Play& game, Ref<Shape> shape, bool fits = true) {
    for (auto& hollow : game.all<Hollow>())
        if (!hollow->dragItemRef && (hollow->sprite == shape->get<Sprite>()->picture) == fits) return hollow;
    return nullptr;
}

TEST(ShapeClock, PlaysToItsReward) {
    Play game("ShapeClock");
    auto& clock = *game.first<SceneManagerShapeMAtchClock>();
    game.tap(Vec2{0, 0});  // an impatient child taps the sleeping clock
    game.waitFor([&] { return game.all<Shape>().size() == 4; });

    auto shape = game.first<Shape>();
    Vec2 home = shape->position();
    game.drag(shape, hollowFor(game, shape, false));
    game.waitFor([&] { return !shape->isMoving && distance(shape->position(), home) < 0.001f; }, 3);
    EXPECT_EQ(clock.dropCount, 0) << "a shape in the wrong hollow glides home";

    for (int placed = 1; placed <= 12; placed++) {
        game.waitFor([&] { return game.first<Shape>() && hollowFor(game, game.first<Shape>()); });
        game.drag(game.first<Shape>(), hollowFor(game, game.first<Shape>()));
        game.waitFor([&] { return clock.roundCount * 4 + clock.dropCount == placed; }, 2);
    }
    game.waitFor("MiniGame");
}

TEST(ShapeClock, AnyChildCanPlayIt) { childPlays("ShapeClock", 600); }

}  // namespace shape_clock
