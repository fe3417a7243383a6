#include "colouring_studio/studio_feeding/studio_feeding.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace colouring_studio {

struct Breakfast {
    Play game{"StudioFeeding"};
    Breakfast() {
        game.waitFor([] { return AnimalFeedingGame::instance && AnimalFeedingGame::instance->playerCharacter; });
    }
    AnimalFeedingGame& play() { return *AnimalFeedingGame::instance; }
};

TEST(StudioFeeding, TheHandLeadsThroughAllKindsToTheEnd) {
    Breakfast breakfast;
    auto& game = breakfast.game;
    auto& hand = *breakfast.play().hint;
    for (size_t eaten = 1; eaten <= 5; eaten++) {
        game.waitFor([&] { return hand.object().isShown(); });
        game.wait(2);  // and looks at it
        game.drag(hand.thing, breakfast.play().playerCharacter->position() + Vec2{0, 2});
        game.waitFor([&] { return breakfast.play().eatenKinds.size() == eaten; }, 3);
    }
    game.waitFor([&] { return breakfast.play().isPaused; }, 4);
}

TEST(StudioFeeding, WhatMissesComesAgain) {
    Breakfast breakfast;
    auto& game = breakfast.game;
    auto food = game.first<CarriedFood>();
    game.waitFor([&] { return std::abs(food->position().x) < 4; });
    game.drag(food, Vec2{5.5f, -2});
    game.wait(1);
    EXPECT_LT(food->position().y, -3);
    EXPECT_TRUE(breakfast.play().eatenKinds.empty());
    game.waitFor([&] { return food->position().x > -5 && food->position().y > 1; }, 30);
}

}  // namespace colouring_studio
