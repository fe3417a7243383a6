#include "games/search/pyramid_memory/pyramid_memory.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace pyramid_memory {

using Pyramid = PyramidMemoryGame;
using Door = Ref<PyramidDoorTap>;

struct Storey {
    Pyramid::Doors upper, lower;
    Door likeOf(Door door) const {
        for (auto& other : lower)
            if (other->doorId == door->doorId) return other;
        return nullptr;
    }
    Door unlike(Door door) const { return lower[lower[0]->doorId == door->doorId ? 1 : 0]; }
};

void tapWhenFree(Play& game, Door door) {
    game.waitFor([] { return !Pyramid::instance->isDoorMove; }, 2);
    game.tap(door);
}

TEST(PyramidMemory, PlaysToItsReward) {
    Play game("PyramidMemory");
    auto& pyramid = *game.first<Pyramid>();
    std::vector<Storey> storeys{{pyramid.upperDoors1, pyramid.lowerDoors1},
                                {pyramid.upperDoors2, pyramid.lowerDoors2},
                                {pyramid.upperDoors3, pyramid.lowerDoors3}};
    EXPECT_TRUE(pyramid.hint->isShown());
    for (auto& storey : storeys) {
        game.waitFor([&] { return !pyramid.secondPart && std::abs(storey.upper[0]->position().y - 1.15f) < 0.01f; }, 8);

        auto first = storey.upper[0], wrong = storey.unlike(first);
        tapWhenFree(game, first);
        tapWhenFree(game, wrong);
        game.tap(wrong);  // an impatient child taps it again
        game.wait(1);
        EXPECT_FALSE(first->isOpened || wrong->isOpened) << "doors with different signs stay shut";
        for (auto& door : storey.upper) {
            tapWhenFree(game, door);
            tapWhenFree(game, storey.likeOf(door));
        }
        game.waitFor([&] { return pyramid.secondPart; }, 2);

        tapWhenFree(game, first);
        tapWhenFree(game, wrong);
        EXPECT_TRUE(first->charObj->isShown() && wrong->charObj->isShown());
        game.wait(0.6f);
        EXPECT_FALSE(first->charObj->isShown() || wrong->charObj->isShown()) << "they hide again";
        EXPECT_TRUE(first->eye->isShown());
        for (auto& door : storey.upper) {
            tapWhenFree(game, door);
            tapWhenFree(game, storey.likeOf(door));
            EXPECT_TRUE(door->charObj->isShown());
        }
    }
    game.waitFor("MiniGame", 7);
}

TEST(PyramidMemory, AnyChildCanPlayIt) { childPlays("PyramidMemory", 600); }

}  // namespace pyramid_memory
