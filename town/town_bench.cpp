#include <benchmark/benchmark.h>

#include "engine/bench_screen.h"
#include "engine/camera.h"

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
BENCHMARK(townJourney)->Iterations(1)->Unit(benchmark::kSecond);
