#include "town/fire_station/dustbin.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"
#include "world/creature.h"

TEST(TownDustbin, ThrowsOutOneRaccoonAndSwallowsOnlyWhatCanBeSpared) {
    Play game("citygame");
    auto bin = game.first<fire_station::Dustbin>();
    size_t animals = game.all<Animal>().size();
    for (int i = 0; i < 60; i++) {
        mainCamera()->setPosition({13.5f, 0});
        game.press(bin->position() + Vec2{0, 0.4f});
        input::fingerMoved(0, pointer().screen + Vec2{20, 0});  // small hands do not keep still
        game.wait(0.05f);
        game.lift();
        game.wait(4);
        for (auto& one : game.all<Spare>())
            if (auto thing = one->get<Movable>(); thing && !thing->spot()) thing->destroy();
    }
    EXPECT_TRUE(bin->wasRaccoonHere);
    EXPECT_EQ(game.all<Animal>().size(), animals + 1);

    auto apple = copyAt(objectTemplate("world/food/apple"), {14, -3.5f})->get<Movable>();
    auto tuvo = game.first<Person>();
    Vec2 over = bin->position() + Vec2{0, 0.8f};
    game.drag(tuvo, over);
    EXPECT_FALSE(tuvo->spot());
    game.wait(3);
    game.drag(apple, over);
    game.wait(3);
    EXPECT_FALSE(apple);
    EXPECT_TRUE(tuvo);
}
