#include <benchmark/benchmark.h>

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
