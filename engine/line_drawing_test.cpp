/*
 * Checks by the number of vertices that a dashed line on a nearly flat object is drawn whole.
 */
#include "engine/line_drawing.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/draw_list.h"
#include "engine/game.h"

namespace engine_test {

TEST(LineDrawing, AFlattenedOneIsNotCutIntoCountlessDashes) {
    createObject("Camera")->add<Camera>();
    auto line = createObject("Line")->add<LineDrawing>();
    line->points = {{0, 0}, {3, 0}};
    // The root of 1e-4 is 0.01, so the dash of 0.2 shrinks to 0.002, less than a pixel.
    line->object().setLocalScale({1, 1e-4f});
    gpu::Surface screen(400, 300);
    auto corners = [&] { return paintScenes(screen.framebuffer, {0, 0, 400, 300}).vertices.size(); };
    size_t whole = corners();
    line->dash = 0.2f;
    EXPECT_EQ(corners(), whole);
    game::reset();
}

}  // namespace engine_test
