#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include "engine/camera.h"
#include "engine/draw_list.h"
#include "engine/game.h"

// The whole town: how long it takes to open, and what a frame costs while the child looks on.
static void townOpens(benchmark::State& state) {
    for (auto _ : state) {
        game::reset();
        openScene("citygame");
        game::step();
    }
    game::reset();
}
BENCHMARK(townOpens)->Unit(benchmark::kMillisecond);

static void townLives(benchmark::State& state) {
    game::reset();
    openScene("citygame");
    for (int i = 0; i < 120; i++) game::step();
    for (auto _ : state) game::step();
    game::reset();
}
BENCHMARK(townLives)->Unit(benchmark::kMicrosecond);

// A walk through the upper half of the town and back through the lower one, and the memory that it takes. Run it alone: the
// memory is that of the whole program.
static void townJourney(benchmark::State& state) {
    gpu::need();
    openScene("citygame");
    game::step();
    gpu::Surface screen(1440, 1080);
    KeptScreen kept;
    constexpr float end = 215, speed = 0.2f;
    auto look = [&](Vec2 place) {
        mainCamera()->setPosition(place);
        game::step();
        drawScenes(screen.framebuffer, {0, 0, 1440, 1080}, kept);
        screen.read(0, 0, 1, 1);  // waits until it is there
    };
    for (auto _ : state) {
        for (float x = 0; x < end; x += speed) look({x, 5});
        for (float x = end; x > 0; x -= speed) look({x, 0});
    }
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    state.counters["MB"] = static_cast<double>(used.ru_maxrss) / 1024;
}
BENCHMARK(townJourney)->Iterations(1)->Unit(benchmark::kSecond);
