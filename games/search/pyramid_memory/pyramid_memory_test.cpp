#include "games/search/pyramid_memory/pyramid_memory.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace pyramid_memory {

using Pyramid = PyramidMemoryGame;
using Door = Ref<PyramidDoor>;

Door likeOf(Door door, const Storey& storey) {
    for (auto& other : storey.lower)
        if (other->kind == door->kind) return other;
    return nullptr;
}

Door unlike(Door door, const Storey& storey) { return storey.lower[storey.lower[0]->kind == door->kind ? 1 : 0]; }

void tapWhenFree(Play& game, Door door) {
    game.waitFor([] { return !Pyramid::instance->isDoorMoving; }, 2);
    game.tap(door);
}

TEST(PyramidMemory, PlaysToItsReward) {
    Play game("PyramidMemory");
    auto& pyramid = *game.first<Pyramid>();
    EXPECT_TRUE(pyramid.hint->isShown());
    for (auto& one : pyramid.storeys) {
        auto& storey = *one;
        game.waitFor([&] { return !pyramid.isSecondPart && std::abs(storey.upper[0]->position().y - 1.15f) < 0.01f; }, 8);

        auto first = storey.upper[0], wrong = unlike(first, storey);
        tapWhenFree(game, first);
        tapWhenFree(game, wrong);
        game.tap(wrong);  // an impatient child taps it again
        game.wait(1);
        EXPECT_FALSE(first->isOpened || wrong->isOpened) << "doors with different signs stay shut";
        for (auto& door : storey.upper) {
            tapWhenFree(game, door);
            tapWhenFree(game, likeOf(door, storey));
        }
        game.waitFor([&] { return pyramid.isSecondPart; }, 2);

        tapWhenFree(game, first);
        tapWhenFree(game, wrong);
        EXPECT_TRUE(first->guest->isShown() && wrong->guest->isShown());
        game.wait(0.6f);
        EXPECT_FALSE(first->guest->isShown() || wrong->guest->isShown()) << "they hide again";
        EXPECT_TRUE(first->eyes->isShown());
        for (auto& door : storey.upper) {
            tapWhenFree(game, door);
            tapWhenFree(game, likeOf(door, storey));
            EXPECT_TRUE(door->guest->isShown());
        }
    }
    game.waitFor("MiniGame", 7);
}

TEST(PyramidMemory, AnyChildCanPlayIt) { childPlays("PyramidMemory", 600); }

}  // namespace pyramid_memory
