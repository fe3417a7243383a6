#include "games/search/pyramid_memory/pyramid_memory.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/play.h"

namespace pyramid_memory {

using Pyramid = SceneManagerPyramidMemoryMatch;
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
        game.waitFor([&] { return !pyramid.secondPart && std::abs(storey.upper[0]->object().parent()->position().y) < 0.01f; },
                     8);

        auto first = storey.upper[0], wrong = storey.unlike(first);
        tapWhenFree(game, first);
        tapWhenFree(game, wrong);
        game.tap(wrong);  // an impatient child taps it again
        game.wait(1);
        EXPECT_FALSE(first->isOpened || wrong->isOpened) << "doors with different signs stay shut";
        for (auto& door : storey.upper) {
            tapWhenFree(game, door);
            tapWhenFree(game, storey.likeOf(door));
            game.waitFor([&] { return door->charObj->isShown() && storey.likeOf(door)->charObj->isShown(); }, 1);
        }
        game.waitFor([&] { return pyramid.secondPart; }, 2);
        for (auto& door : storey.upper) EXPECT_TRUE(door->eyeObject->isShown() && !door->charObj->isShown());

        tapWhenFree(game, first);
        tapWhenFree(game, wrong);
        EXPECT_TRUE(first->charObj->isShown() && wrong->charObj->isShown());
        game.wait(0.6f);
        EXPECT_FALSE(first->charObj->isShown() || wrong->charObj->isShown()) << "they hide again";
        EXPECT_TRUE(first->eyeObject->isShown());
        auto looksOut = [](auto& door) { return door->charObj->isShown(); };
        game.waitFor([&] { return std::ranges::any_of(storey.upper, looksOut) || std::ranges::any_of(storey.lower, looksOut); },
                     3);
        game.wait(0.5f);
        for (auto& door : storey.upper) {
            tapWhenFree(game, door);
            tapWhenFree(game, storey.likeOf(door));
            auto like = storey.likeOf(door);
            EXPECT_FALSE(door->charObj) << "nobody is seen twice";
            EXPECT_TRUE(pyramid.get<Ensemble>()->isPlaying(like->charObj->get<Musician>()->part)) << "it plays on";
            game.waitFor([&] { return like->charObj->get<Musician>()->instrument->isShown(); }, 1);
            game.wait(1);
        }
    }
    touchAll(game, 0.9f);
    EXPECT_TRUE(pyramid.king->isActive());
    game.waitFor("MiniGame", 7);
}

TEST(PyramidMemory, AnyChildCanPlayIt) { childPlays("PyramidMemory", 600); }

}  // namespace pyramid_memory
