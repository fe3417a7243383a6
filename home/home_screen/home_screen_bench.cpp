#include <benchmark/benchmark.h>

#include "core/game_manager/game_manager.h"
#include "engine/bench_screen.h"
#include "engine/test_folder.h"
#include "home/home_screen/home_screen.h"

namespace {

void openHome(int island) {
    game::reset();
    openScene("0_HomeScreen");
    game::step();
    GameManager::instance->selectedMenuId = island;
    HomeScreen::instance->showIsland();
    for (int frame = 0; frame < 60; frame++) game::step();
}

/// What an island costs the app in a frame, all but the drawing of pixels.
void oneIsland(benchmark::State& state) {
    openHome(static_cast<int>(state.range(0)));
    for (auto _ : state) game::step();
    game::reset();
}
BENCHMARK(oneIsland)->DenseRange(0, 13)->Unit(benchmark::kMicrosecond);

/// The child goes from island to island without a pause.
void onTheWay(benchmark::State& state) {
    openHome(0);
    for (auto _ : state) {
        auto& home = *HomeScreen::instance;
        GameManager::instance->selectedMenuId == 13 ? home.showIsland() : home.goRight();
        game::step();
    }
    game::reset();
}
BENCHMARK(onTheWay)->Unit(benchmark::kMicrosecond);

// A walk along all islands with a look at each, and the memory that it takes. Run it alone: the memory is that of the whole
// program.
void homeWalk(benchmark::State& state) {
    TestFolder folder;
    openHome(0);
    gpu::need();
    BenchScreen screen;
    for (auto _ : state)
        for (int island = 0; island < 14; island++) {
            screen.play(120);
            HomeScreen::instance->goRight();
        }
    state.counters["MB"] = mostMemory();
    game::reset();
}
BENCHMARK(homeWalk)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
