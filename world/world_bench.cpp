#include <benchmark/benchmark.h>

#include "engine/bench_screen.h"
#include "engine/camera.h"

// The free-play worlds: how long they take to open, and what a frame costs while the child looks on.
static void opens(benchmark::State& state, const char* world) {
    for (auto _ : state) {
        game::reset();
        openScene(world);
        game::step();
    }
    game::reset();
}
BENCHMARK_CAPTURE(opens, town, "citygame")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(opens, farm, "Farm")->Unit(benchmark::kMillisecond);

static void lives(benchmark::State& state, const char* world) {
    game::reset();
    openScene(world);
    for (int i = 0; i < 120; i++) game::step();
    for (auto _ : state) game::step();
    game::reset();
}
BENCHMARK_CAPTURE(lives, town, "citygame")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(lives, farm, "Farm")->Unit(benchmark::kMicrosecond);

// A walk through the upper half of a world and back through the lower one, and the memory that it takes. Run it alone: the
// memory is that of the whole program.
static void journey(benchmark::State& state, const char* world) {
    gpu::need();
    openScene(world);
    game::step();
    BenchScreen screen;
    constexpr float end = 215, speed = 0.2f;
    auto look = [&](Vec2 place) {
        mainCamera()->setPosition(place);
        screen.play(1);
    };
    for (auto _ : state) {
        for (float x = 0; x < end; x += speed) look({x, 5});
        for (float x = end; x > 0; x -= speed) look({x, 0});
    }
    state.counters["MB"] = mostMemory();
}
BENCHMARK_CAPTURE(journey, town, "citygame")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(journey, farm, "Farm")->Iterations(1)->Unit(benchmark::kSecond);
