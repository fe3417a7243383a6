#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include "engine/camera.h"
#include "engine/draw_list.h"
#include "engine/game.h"
#include "engine/window.h"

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

// A slow journey from end to end, and the memory that it takes. Run it alone: the memory is that of the whole program.
static void townJourney(benchmark::State& state) {
    window::openUnseen();
    openScene("citygame");
    game::step();
    gpu::Surface screen(1440, 1080);
    for (auto _ : state)
        for (float x = 6; x < 215; x += 6)
            for (float y : {0.f, 5.f}) {
                mainCamera()->setPosition({x, y});
                for (int i = 0; i < 90; i++) {
                    game::step();
                    drawScenes(screen.framebuffer, {0, 0, 1440, 1080});
                    screen.read(0, 0, 1, 1);  // waits until it is there
                }
            }
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    state.counters["MB"] = static_cast<double>(used.ru_maxrss) / 1024;
}
BENCHMARK(townJourney)->Iterations(1)->Unit(benchmark::kSecond);
