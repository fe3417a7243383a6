#include "games/learning/shape_sorting/shape_sorting.h"

#include <gtest/gtest.h>

#include "engine/animator.h"
#include "engine/play.h"

namespace shape_sorting {

Ref<ToyBox> boxFor(Play& game, Ref<Toy> toy, bool fits = true) {
    for (auto& box : game.all<ToyBox>())
        if ((box->ownItem == toy) == fits) return box;
    return nullptr;
}

/// The "star" of "outline/star 1.5".
std::string shapeOf(const Ref<Sprite>& shown) {
    std::string name = shown->picture.name();
    return name.substr(name.find('/'), name.find(' ') - name.find('/'));
}

TEST(ShapeSorting, PlaysToItsReward) {
    Play game("ShapeSorting");
    auto& factory = *game.first<ShapeSortingGame>();
    for (int round = 1; round <= 3; round++) {
        game.waitFor([&] { return game.first<Toy>() && game.first<Toy>()->position().x < 5; });
        auto toy = game.first<Toy>();
        for (auto& box : factory.boxes) EXPECT_EQ(box->object().localPosition().y, 0) << "it stands there before the toys come";
        game.tap(toy->position());
        EXPECT_FALSE(toy->isDragged) << "nothing can be taken from the running belt";
        EXPECT_EQ(toy->get<Animator>()->state(), "giggle");
        EXPECT_TRUE(touchableAt(factory.boxes[1]->position() + Vec2{0, 1})->get<BoxTap>()) << "it covers a cogwheel";
        game.waitFor([&] { return toy->get<Collider>()->isOn(); });

        game.drag(toy, boxFor(game, toy, false));
        game.waitFor([&] { return toy->get<Collider>()->isOn(); }, 3);
        EXPECT_EQ(factory.dropCount, 0) << "a toy in the wrong box comes back";

        while (!game.all<Toy>().empty()) {
            game.drag(game.first<Toy>(), boxFor(game, game.first<Toy>()));
            game.wait(1);
        }
        EXPECT_EQ(factory.roundCount, round);
        game.wait(0.6f);
        EXPECT_NEAR(factory.barFill->fill, round * 0.33f, 0.001f);
    }
    EXPECT_EQ(factory.load->children().size(), 9) << "all toys leave on the truck";
    game.waitFor("MiniGame");
}

TEST(ShapeSorting, DealsThreeDifferentShapesAndColours) {
    for (int visit = 0; visit < 3; visit++) {
        Play game("ShapeSorting");
        auto& factory = *game.first<ShapeSortingGame>();
        for (int one = 0, next = 1; one < 3; one++, next = (one + 1) % 3) {
            auto &toy = factory.chosenToys.at(one)->shape, &other = factory.chosenToys.at(next)->shape;
            EXPECT_NE(shapeOf(toy), shapeOf(other));
            EXPECT_FALSE(toy->colour == other->colour);
        }
        game.wait(2);
        for (auto& box : factory.boxes) {
            auto& toy = box->ownItem->get<Toy>()->shape;
            EXPECT_EQ(box->shape->colour, toy->colour);
            EXPECT_EQ(shapeOf(box->shape), shapeOf(toy));
        }
    }
}

TEST(ShapeSorting, AnyChildCanPlayIt) { childPlays("ShapeSorting", 600); }

}  // namespace shape_sorting
