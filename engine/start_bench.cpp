#include "engine/start_bench.h"

#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <fstream>

#include "engine/bench_screen.h"
#include "engine/content.h"
#include "engine/test_folder.h"
#include "engine/window.h"

namespace {

double milliseconds() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

/// The processor time of all threads, which a busy machine does not change.
double processorMilliseconds() {
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    auto in = [](const timeval& time) {
        return 1e3 * static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_usec) / 1e3;
    };
    return in(used.ru_utime) + in(used.ru_stime);
}

/// Each scene in a fresh process: from the start of the program to the first picture, the part of it that loads the scene,
/// the processor time of that part, and the memory that the scene takes, software renderer included.
void startWith(benchmark::State& state, const std::string& scene) {
    double loading = 0, working = 0, memory = 0;
    for (auto _ : state) {
        int ends[2];
        if (pipe(ends)) return state.SkipWithError("no pipe");
        double begin = milliseconds();
        pid_t child = fork();
        if (child == 0) {
            dup2(ends[1], STDOUT_FILENO);
            dup2(open("/dev/null", O_WRONLY), STDERR_FILENO);
            execl("/proc/self/exe", "bench", "--play", scene.c_str(), nullptr);
            _exit(1);
        }
        close(ends[1]);
        FILE* told = fdopen(ends[0], "r");
        double opened = 0, seen = 0, worked = 0;
        bool isPlayed = fscanf(told, "%lf %lf %lf", &opened, &seen, &worked) == 3;
        fclose(told);
        rusage used{};
        int result = 0;
        wait4(child, &result, 0, &used);
        if (!isPlayed || result) return state.SkipWithError("the scene does not play");
        state.SetIterationTime((seen - begin) / 1000);
        loading = std::max(loading, seen - opened);
        working = std::max(working, worked);
        memory = std::max(memory, static_cast<double>(used.ru_maxrss) / 1024);
    }
    state.counters["scene ms"] = loading;
    state.counters["processor ms"] = working;
    state.counters["MB"] = memory;
}

/// One app that opens all scenes one after the other, and the memory that it takes in the end and at its worst. Run it alone:
/// the memory is that of the whole program.
void walkThroughAllScenes(benchmark::State& state) {
    TestFolder folder;
    gpu::need();
    BenchScreen screen;
    for (auto _ : state)
        for (auto& scene : allSceneNames()) {
            openScene(scene);
            screen.play(20);
        }
    game::reset();
    long program = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> program >> resident;
    state.counters["MB left"] = static_cast<double>(resident * sysconf(_SC_PAGESIZE)) / (1 << 20);
    state.counters["MB"] = mostMemory();
}
BENCHMARK(walkThroughAllScenes)->Iterations(1)->Unit(benchmark::kSecond);

const bool isListed = [] {
    for (auto& scene : allSceneNames())
        benchmark::RegisterBenchmark(("start/" + scene).c_str(), startWith, scene)
            ->UseManualTime()
            ->Iterations(3)
            ->Unit(benchmark::kMillisecond);
    return true;
}();

}  // namespace

void playScene(const std::string& scene) {
    TestFolder folder;
    window::openUnseen();
    BenchScreen screen;  // as the app's window, it is there before
    double opened = milliseconds(), worked = processorMilliseconds();
    openScene(scene);
    game::step();
    screen.draw();
    double seen = milliseconds();
    worked = processorMilliseconds() - worked;
    screen.play(60);
    std::printf("%f %f %f\n", opened, seen, worked);
}
