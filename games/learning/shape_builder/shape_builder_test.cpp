#include "games/learning/shape_builder/shape_builder.h"

#include <gtest/gtest.h>

#include "engine/play.h"
#include "engine/test_sight.h"

namespace shape_builder {

Ref<Kit> thingFor(Play& game, Ref<KitPiece> piece, bool fits = true) {
    for (auto& thing : game.all<Kit>())
        if ((thing->colour == piece->colour) == fits) return thing;
    return nullptr;
}

class ShapeBuilder : public testing::TestWithParam<int> {};

TEST_P(ShapeBuilder, BuildsToItsReward) {
    Play game("ShapeBuilder");
    auto& workshop = *game.first<ShapeBuilderGame>();
    EXPECT_GT(leastDifference(workshop.colours), toldApart);
    game.wait(2);
    game.tap(findObject(std::to_string(GetParam())));
    game.waitFor([&] { return workshop.level != nullptr; });
    game.wait(4.5f);

    auto piece = game.first<KitPiece>();
    Vec2 home = piece->position();
    game.drag(piece, thingFor(game, piece, false));
    game.waitFor([&] { return piece->get<Collider>()->isOn() && distance(piece->position(), home) < 0.001f; }, 3);
    EXPECT_EQ(workshop.dropCount, 0) << "a piece of another colour comes back";

    while (workshop.finishedKits < 3) {
        game.waitFor([&] { return game.first<KitPiece>() && game.first<KitPiece>()->get<Collider>()->isOn(); });
        game.drag(game.first<KitPiece>(), thingFor(game, game.first<KitPiece>()));
        game.wait(0.5f);
    }
    game.waitFor("MiniGame");
}

INSTANTIATE_TEST_SUITE_P(Levels, ShapeBuilder, testing::Range(1, 6));

TEST(ShapeBuilder, AnyChildCanPlayIt) { childPlays("ShapeBuilder", 600); }

}  // namespace shape_builder
