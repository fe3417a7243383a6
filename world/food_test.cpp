#include <gtest/gtest.h>

#include "engine/collider.h"
#include "engine/play.h"
#include "world/machine.h"
#include "world/region_play.h"
#include "world/spray_can.h"
#include "world/tint.h"

TEST(FreshFood, BecomesADishIceCreamJuiceAndPaintOfItsColour) {
    Play game("AppleBaskets");
    auto place = createObject("Machine");
    place->add<Box>();
    auto machine = place->add<Machine>();
    machine->seconds = 0.1f;
    machine->throwsOut = false;
    for (auto& original : freshFoods())
        for (auto change : {Conversion::hot, Conversion::cold, Conversion::juice, Conversion::colour}) {
            machine->change = change;
            auto fruit = copyAt(original, {5, 0})->get<Movable>();
            Colour own = fruit->get<Tint>()->colour;
            fruit->putInto(*machine);
            game.wait(0.3f);
            EXPECT_FALSE(fruit) << original->name;
            auto made = machine->first();
            ASSERT_TRUE(made) << original->name;
            if (change != Conversion::hot) {
                EXPECT_EQ(made->get<Tint>()->colour, own) << original->name;
            }
            if (change == Conversion::colour) {
                EXPECT_EQ(made->get<SprayCan>()->canColour, own) << original->name;
            }
            made->destroy();
        }
}
