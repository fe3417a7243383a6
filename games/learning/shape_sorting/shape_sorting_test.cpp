#include "games/learning/shape_sorting/shape_sorting.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/play.h"

namespace shape_sorting {

Ref<Gap> gapFor(Play& game, Ref<Toy> toy, bool fits = true) {
    for (auto& gap : game.first<SceneManagerShapeSorting>()->gaps)
        if (gap->get<Box>()->isWorking() && (gap->dragItemRef == toy) == fits) return gap;
    return nullptr;
}

TEST(ShapeSorting, PlaysToItsReward) {
    Play game("ShapeSorting");
    auto& factory = *game.first<SceneManagerShapeSorting>();
    for (int round = 1; round <= 3; round++) {
        game.waitFor([&] {
            auto toy = game.first<Toy>();
            return toy && mainCamera()->view().holds(toy->position());
        });
        auto toy = game.first<Toy>();
        game.tap(toy->position());
        EXPECT_FALSE(toy->isDragged) << "nothing can be taken from the running belt";
        EXPECT_EQ(toy->get<Animator>()->state(), "giggle");
        game.waitFor([&] { return toy->get<Collider>()->isOn(); });

        game.drag(toy, gapFor(game, toy, false));
        game.waitFor([&] { return toy->get<Collider>()->isOn(); }, 3);
        EXPECT_EQ(factory.dropCount, 0) << "a toy in the wrong gap comes back";

        while (!game.all<Toy>().empty()) {
            game.drag(game.first<Toy>(), gapFor(game, game.first<Toy>()));
            game.wait(0.7f);
        }
        EXPECT_EQ(factory.roundCount, round);
        game.wait(0.6f);
        EXPECT_NEAR(factory.fillImage->fill, round / 3.f, 0.001f);
    }
    auto& waiting = factory.get<TouchEach>()->waiting();
    game.waitFor([&] { return !waiting.empty(); });
    game.tap(waiting.front());  // the hat
    game.wait(1);
    touchAll(game, 0.8f);  // his limbs
    game.waitFor("MiniGame");
}

TEST(ShapeSorting, DealsThreeDifferentShapesAndColours) {
    for (int visit = 0; visit < 3; visit++) {
        Play game("ShapeSorting");
        auto& factory = *game.first<SceneManagerShapeSorting>();
        auto shapes = factory.selectedShapesIndex;
        auto& colours = factory.selectedColour;
        for (int one = 0, next = 1; one < 3; one++, next = (one + 1) % 3) {
            EXPECT_NE(shapes.at(one), shapes.at(next));
            EXPECT_FALSE(colours.at(one) == colours.at(next));
        }
        game.wait(2);
        for (auto& gap : factory.gaps)
            if (auto toy = gap->dragItemRef) {
                EXPECT_EQ(gap->get<Sprite>()->colour, toy->get<Toy>()->shapeImage->colour);
            }
    }
}

TEST(ShapeSorting, AnyChildCanPlayIt) { childPlays("ShapeSorting", 600); }

}  // namespace shape_sorting
