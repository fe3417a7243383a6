#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <ctime>

#include "core/player/saved_game.h"
#include "engine/content.h"
#include "engine/draw_list.h"
#include "engine/test_folder.h"

// What a frame of each scene costs while a child looks on and all has come to rest, in milliseconds of all threads' processor
// time, with the software renderer and the app's own work: `plain` when all of it is drawn, `kept` as the app draws it. The last
// line is their sum.
namespace {

constexpr gpu::Area area{0, 0, 1440, 1080};

double costOf(const std::string& scene, const std::function<void(const gpu::Surface&)>& draw) {
    TestFolder folder;
    SavedGame::save({.timesPlayed = 3});  // a new device would greet the grown-ups first
    game::reset();
    seedRandom(1);
    openScene(scene);
    for (int i = 0; i < 600; i++) game::step();
    gpu::need();
    gpu::Surface screen(area.width, area.height);
    constexpr int frames = 30;
    std::clock_t begin = 0;
    for (int i = 0; i < 2 * frames; i++) {
        if (i == frames) begin = std::clock();
        game::step();
        draw(screen);
        glFinish();
    }
    return 1000. * double(std::clock() - begin) / CLOCKS_PER_SEC / frames;
}

double allPlain = 0, allKept = 0;

void tell(benchmark::State& state, double plain, double kept) {
    state.counters["plain"] = plain;
    state.counters["kept"] = kept;
    state.counters["share"] = kept / plain;
}

void sceneCosts(benchmark::State& state, const std::string& scene) {
    for (auto _ : state) {
        double plain = costOf(scene, [](auto& screen) { drawScenes(screen.framebuffer, area); });
        KeptScreen shown;
        double kept = costOf(scene, [&](auto& screen) { drawScenes(screen.framebuffer, area, shown); });
        allPlain += plain;
        allKept += kept;
        tell(state, plain, kept);
    }
}

const bool isListed = [] {
    for (auto& scene : allSceneNames())
        benchmark::RegisterBenchmark(("pixels/" + scene).c_str(), sceneCosts, scene)->Iterations(1);
    benchmark::RegisterBenchmark("pixels", [](benchmark::State& state) {
        for (auto _ : state) tell(state, allPlain, allKept);
    })->Iterations(1);
    return true;
}();

}  // namespace
