#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include "engine/draw_list.h"
#include "engine/game.h"
#include "engine/test_folder.h"
#include "games/music/tales/video_player_manager.h"

namespace tales {

/// A look at the menu, five seconds of a film, and the memory that it takes. Run it alone: the memory is that of the whole
/// program.
static void filmRuns(benchmark::State& state) {
    TestFolder folder;
    gpu::need();
    openScene("Tales");
    gpu::Surface screen(1440, 1080);
    KeptScreen kept;
    auto show = [&](int frames) {
        for (int i = 0; i < frames; i++) {
            game::step();
            drawScenes(screen.framebuffer, {0, 0, 1440, 1080}, kept);
            screen.read(0, 0, 1, 1);  // waits until it is there
        }
    };
    show(180);
    auto& cinema = *VideoPlayerManager::instance;
    auto films = cinema.videoPrefabHolder->allBelow<VideoPrefabData>();
    if (films.empty()) return state.SkipWithError("no films have been made");
    for (auto _ : state) {
        films[0]->PlayButtonClick();
        show(300);
    }
    if (!cinema.videoPlayer->isOpen()) return state.SkipWithError("the film does not run");
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    state.counters["MB"] = static_cast<double>(used.ru_maxrss) / 1024;
    game::reset();
}
BENCHMARK(filmRuns)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace tales
