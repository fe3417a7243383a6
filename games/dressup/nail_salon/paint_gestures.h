/*
 * Plays the touches that paint the open nail from edge to edge, with the gesture its current tool
 * asks for. `FreeDesign` must already have a nail open, since all places are counted from that
 * nail's position.
 */
#pragma once
#include "engine/play.h"
#include "games/dressup/nail_salon/free_design.h"

namespace nail_salon {

/// For tests: paints all of the open nail, the way its tool asks for.
inline void paintNail(Play& game) {
    constexpr float side = 1.4f, top = 2.6f, apart = 0.31f;
    const Vec2 nail = FreeDesign::instance->nail->position();
    auto touch = [&](Vec2 place) {
        game.tap(nail + place);
        game.wait(0.25f);
    };
    const bool hasTool = FreeDesign::instance->nail->surface->takesPaintFreely();  // never through a stencil
    switch (hasTool ? NailTools::instance->paintTool->way() : PaintTool::brush) {
        case PaintTool::pot:
            for (float x : {-1.2f, -0.4f, 0.4f, 1.2f}) touch({x, 1});
            // The last paint needs 0.6 seconds to run down, longer than the 0.25 that follow a
            // tap.
            game.wait(0.5f);
            return;
        case PaintTool::sponge:
            for (float y : {2.1f, 0.8f, -0.5f, -1.8f})
                for (float x : {-0.8f, 0.8f}) touch({x, y});
            return;
        case PaintTool::splat:
            for (Vec2 place : {Vec2{-0.6f, 1.9f}, {0.7f, 1}, {-0.6f, -0.1f}, {0.7f, -1}, {-0.5f, -2}, {0.7f, 2.2f}}) touch(place);
            return;
        default:
            game.press(nail + Vec2{-side, top});
            // Zigzags down: the first move ends at 2.6 - 0.31 = 2.29, the 17th at 2.6 - 5.27 =
            // -2.67.
            for (int i = 1; i < 18; i++) game.moveTo(nail + Vec2{i % 2 ? side : -side, top - static_cast<float>(i) * apart});
            game.lift();
            game.wait(0.3f);
    }
}

}  // namespace nail_salon
