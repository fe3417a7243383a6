/*
 * Measures a game step in which fingers paint long strokes, together with fetching the image of
 * the painted texture, while the scene and the first touches are set up outside the timed loop.
 */
#include <benchmark/benchmark.h>

#include "core/paint/paint_surface.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/texture_data.h"

namespace {

/// A frame of the paint and its way to the screen: fingers that scribble over a sheet as wide as a phone, 4 units in each frame.
void scribble(benchmark::State& state) {
    game::reset();
    createObject("Camera")->add<Camera>();
    auto sheet = createObject("Sheet");
    sheet->add<Sprite>();
    sheet->add<Box>()->size = Vec2{19.2f, 7.8f};
    Texture canvas(1920, 780);
    sheet->get<Sprite>()->picture = Picture::from(canvas);
    auto surface = sheet->add<PaintSurface>();
    surface->eraserSize = 22;
    surface->brushKind = state.range(1) ? PaintSurface::BrushKind::glowDraw : PaintSurface::BrushKind::colourImage;
    PaintSurface::takenColour = {1, 0, 0};
    int count = static_cast<int>(state.range(0)), step = 0;
    // A finger runs round a circle of 2 units and turns 120 degrees a step, so its places repeat
    // after three. The circles stay on the sheet: 1.5 + 2 units is less than half of its height of
    // 7.8. Finger 4 shares the circle of finger 2.
    auto placeOf = [&](int finger) {
        Vec2 turning = turned({2, 0}, static_cast<float>(step) * 120);
        return Vec2{screenWidth(), screenHeight} / 2 + (turning + Vec2{finger % 2 ? 4.f : -4.f, finger < 2 ? -1.5f : 1.5f}) * 108;
    };
    for (int finger = 0; finger < count; finger++) input::fingerDown(finger, placeOf(finger));
    game::step();
    surface->seenTexture.shared().image();
    for (auto _ : state) {
        step++;
        for (int finger = 0; finger < count; finger++) input::fingerMoved(finger, placeOf(finger));
        game::step();
        surface->seenTexture.shared().image();
    }
    input::allLost();
    game::step();
}
BENCHMARK(scribble)->ArgNames({"fingers", "glow"})->Args({1, 0})->Args({1, 1})->Args({5, 0})->Unit(benchmark::kMillisecond);

}  // namespace
