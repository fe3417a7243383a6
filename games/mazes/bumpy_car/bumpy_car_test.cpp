/*
 * Plays the game through simulated touches, from the mazes to the ice. `build` does the work in
 * the garage by dragging whatever can be grabbed to the first place that takes it, and
 * `playToTheIce` repeats that for three levels. The tests then check the stickers, that cars stay
 * inside the field and keep moving, and that a car without stickers is finished cleanly.
 */
#include "games/mazes/bumpy_car/bumpy_car.h"

#include <gtest/gtest.h>

#include "games/mazes/tile_maze/maze_play.h"

namespace bumpy_car {

/// Puts all parts and stickers on the car, and counts the parts that it was given.
int build(Play& game) {
    auto maze = game.first<BumpyCar>();
    int level = maze->levelNumber, parts = 0;
    while (maze->levelNumber == level) {
        // Stays null when the level moved on while waiting, and that ends the loop.
        Ref<FoundThing> next;
        auto find = [&] {
            next = nullptr;
            for (auto& one : game.all<FoundThing>())
                if (one->get<Collider>()->isOn()) next = one;
            return next || maze->levelNumber != level;
        };
        game.waitFor(find, 20);
        if (!next) break;
        for (auto& slot : game.all<FoundThingPlace>())
            if (slot->takes(*next)) {
                game.drag(next, pointedAt(slot->object()));
                // Counts stickers as well as car parts, since both go through the same places.
                parts++;
                break;
            }
    }
    return parts;
}

/// Builds three cars and goes on the ice.
void playToTheIce(Play& game) {
    auto maze = game.first<BumpyCar>();
    for (int level = 0; level < 3; level++) {
        game.waitFor([&] { return maze->canLead; });
        maze_play::clearMaze(game);
        // Four parts, namely body, two wheels and driver, and one sticker for each place.
        EXPECT_EQ(build(game), 4 + maze->cars[level].places.size());
    }
    game.waitFor([&] { return std::abs(mainCamera()->position().x - maze->arena->position().x) < 0.01f; });
}

TEST(BumpyCar, ThreeCarsAreBuiltAndMeetOnTheIce) {
    Play game("BumpyCar");
    auto maze = game.first<BumpyCar>();
    playToTheIce(game);
    auto cars = game.all<BumperCar>();
    ASSERT_EQ(cars.size(), 4);
    // The fourth car is driven but never built, so it has no StickersOnCar.
    for (size_t i = 0; i < 3; i++)
        for (auto& sticker : cars[i]->object().getBelow<StickersOnCar>()->motifs) EXPECT_TRUE(sticker->picture) << i;
    // A child that pulls a car through the wall, again and again.
    for (int pull = 0; pull < 20; pull++) {
        auto car = cars[pull % 4];
        game.press(car->position());
        Rect view = mainCamera()->view();
        // Ends just short of the edge of the view, far outside the field, so `dragged` has to
        // clamp the car.
        for (Vec2 way : {Vec2{1, 0}, Vec2{0, 1}, Vec2{-1, -1}}) game.moveTo(view.middle() + way * view.size() * 0.49f);
        game.wait(0.5f);
        game.lift();
        game.wait(1);
    }
    game.wait(600);
    for (auto& car : cars) {
        EXPECT_TRUE(maze->field.holds(car->position()));
        // A car slower than 0.6 is set out again by its own `frame`, so 0.5 leaves a little room.
        EXPECT_GT(car->get<Body>()->speed.length(), 0.5f);
    }
    // The new shape makes the rink narrower, and the field has to shrink with it.
    setScreenWidth(1440);
    game.wait(0.1f);
    Rect seen = mainCamera()->view().shrunk(2);
    EXPECT_TRUE(seen.holds(maze->field.min) && seen.holds(maze->field.max)) << "no car slides out of a phone that was folded";
}

TEST(BumpyCar, ACarWithoutStickersIsFinishedToo) {
    Play game("BumpyCar");
    auto maze = game.first<BumpyCar>();
    game.waitFor([&] { return maze->canLead; });
    maze->reachEnd();
    EXPECT_EQ(build(game), 4);
    game.wait(0.1f);
    // The disc is what gets hidden; the motif below it is inactive because of that.
    for (auto& place : maze->built.back()->motifs) EXPECT_FALSE(place->object().isActive()) << "a black disc on its door";
}

TEST(BumpyCar, EveryPlanCanBeHurriedThrough) {
    Play game("BumpyCar");
    maze_play::checkPlans("1234", "");
}

TEST(BumpyCar, AnyChildCanPlayIt) { childPlays("BumpyCar", 600); }

}  // namespace bumpy_car
