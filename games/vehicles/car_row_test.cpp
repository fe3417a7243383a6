#include "games/vehicles/car_row.h"

#include <gtest/gtest.h>

#include "engine/play.h"

/// Whatever is below it, and whatever its own parts do when they are touched later in the game.
TEST(CarRow, ACarBesideTheMiddleComesWhenItIsTapped) {
    for (auto scene : {"CarDash", "CarRace", "CarDecoration", "MessyCar"}) {
        Play game(scene);
        game.wait(2);
        auto row = game.first<CarRow>();
        auto middle = row->chosen();
        game.tap(Vec2{5.8f, -0.5f});
        EXPECT_NE(row->chosen(), middle) << scene;
    }
}
