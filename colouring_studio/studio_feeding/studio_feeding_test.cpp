#include "colouring_studio/studio_feeding/studio_feeding.h"

#include <gtest/gtest.h>

#include "engine/collider.h"
#include "engine/play.h"

namespace colouring_studio {

struct Breakfast {
    Play game{"StudioFeeding"};
    Breakfast() {
        game.waitFor([] { return AnimalFeedingGame::instance && AnimalFeedingGame::instance->playerCharacter; });
    }
    AnimalFeedingGame& play() { return *AnimalFeedingGame::instance; }
    /// One that it has not eaten, in the view.
    Ref<CarriedFood> next() {
        Ref<CarriedFood> found;
        game.waitFor([&] {
            for (auto& food : game.all<CarriedFood>())
                if (std::abs(food->position().x) < 5 && food->get<Collider>()->isOn() &&
                    std::ranges::find(play().eatenKinds, food->id) == play().eatenKinds.end())
                    found = food;
            return bool(found);
        });
        return found;
    }
};

TEST(StudioFeeding, EatsOneOfEachKind) {
    Breakfast breakfast;
    auto& game = breakfast.game;
    for (int eaten = 1; eaten <= 5; eaten++) {
        auto food = breakfast.next();
        game.drag(food, breakfast.play().playerCharacter->position() + Vec2{0, 2});
        game.waitFor([&] { return breakfast.play().count == eaten; }, 3);
    }
    game.waitFor([&] { return breakfast.play().isPaused; }, 4);
}

TEST(StudioFeeding, WhatMissesComesAgain) {
    Breakfast breakfast;
    auto& game = breakfast.game;
    auto food = breakfast.next();
    game.drag(food, Vec2{5.5f, -2});
    game.wait(1);
    EXPECT_LT(food->position().y, -3);
    EXPECT_EQ(breakfast.play().count, 0);
    game.waitFor([&] { return food->position().x > -5 && food->position().y > 1; }, 30);
}

}  // namespace colouring_studio
