/*
 * Asks isPaintedAt about one picture, red on its left third and clear elsewhere, shown plain,
 * mirrored, stretched and tiled.
 */
#include "engine/sprite.h"

#include <gtest/gtest.h>

#include "engine/game.h"

namespace {

TEST(Sprite, IsPaintedWhereItIsSeen) {
    // With ten pixels to a unit the picture is 3 by 1 around its middle, so the red lies from -1.5
    // to -0.5.
    Texture leftThird(30, 10, {0, 0, 0, 0});
    for (int y = 0; y < 10; y++)
        for (int x = 0; x < 10; x++) leftThird.set(x, y, {255, 0, 0, 255});
    struct Case {
        const char* what;
        Vec2 tiles, stretch;
        bool isMirrored;
        std::vector<float> painted, bare;
    };
    // Stretched by 4 it is 7 wide and the red keeps its width, from -3.5 to -2.5. Tiled over 6 it
    // begins at -3 and again at 0.
    for (auto& [what, tiles, stretch, isMirrored, painted, bare] : std::vector<Case>{
             {"plain", {}, {}, false, {-1.4f, -0.6f}, {-1.6f, -0.4f, 1.4f}},
             {"mirrored", {}, {}, true, {1.4f, 0.6f}, {1.6f, 0.4f, -1.4f}},
             {"stretched", {}, {4, 0}, false, {-3.4f, -2.6f}, {-3.6f, -2.4f, 0, 3.4f}},
             {"tiled", {6, 1}, {}, false, {-2.9f, -2.1f, 0.1f, 0.9f}, {-3.1f, -1.9f, -0.1f, 1.1f, 3.1f}},
         }) {
        auto sprite = createObject("Sprite")->add<Sprite>();
        sprite->picture = Picture::from(leftThird, 10);
        sprite->tiles = tiles;
        sprite->stretch = stretch;
        sprite->mirrorX = isMirrored;
        for (float x : painted) EXPECT_TRUE(sprite->isPaintedAt({x, 0})) << what << " at " << x;
        for (float x : bare) EXPECT_FALSE(sprite->isPaintedAt({x, 0})) << what << " at " << x;
    }
    game::reset();
}

}  // namespace
