#include <benchmark/benchmark.h>

#include "engine/bench_screen.h"
#include "engine/test_folder.h"
#include "games/music/tales/film_menu.h"

namespace tales {

/// A look at the menu, five seconds of a film, and the memory that it takes. Run it alone: the memory is that of the whole
/// program.
static void filmRuns(benchmark::State& state) {
    TestFolder folder;
    gpu::need();
    openScene("Tales");
    BenchScreen screen;
    screen.play(180);
    auto& cinema = *FilmMenu::instance;
    auto films = cinema.allRow->allBelow<FilmCard>();
    if (films.empty()) return state.SkipWithError("no films have been made");
    for (auto _ : state) {
        films[0]->watch();
        screen.play(300);
    }
    if (!cinema.film->isOpen()) return state.SkipWithError("the film does not run");
    state.counters["MB"] = mostMemory();
    game::reset();
}
BENCHMARK(filmRuns)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace tales
