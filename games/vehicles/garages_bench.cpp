#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/bench_screen.h"
#include "engine/files.h"
#include "engine/test_folder.h"
#include "games/vehicles/garages.h"

namespace {

void openGarages(const std::string& scene) {
    openScene(scene);
    game::step();
}

/// The child has painted all cars. Another process does so, whose memory does not count.
void paintAllCars(const std::string& scene) {
    pid_t child = fork();
    if (child == 0) {
        openGarages(scene);
        auto garages = findFirst<Garages>();
        for (auto& garage : garages->garages) {
            garage->show();
            for (auto& car : garage->cars) {
                auto body = car->get<DecoratedCar>();
                body->paintColour({0.2f, 0.6f, 0.9f, 1});
                body->addSticker(1, {0, 0.8f});
                body->saveCarData();
            }
        }
        game::reset();
        finishWriting();
        _exit(0);
    }
    waitpid(child, nullptr, 0);
}

/// A look into every garage, the start of a game with the last car, and the memory that it takes. Run one at a time: the
/// memory is that of the whole program.
void garagesWithPaintedCars(benchmark::State& state, const std::string& scene) {
    TestFolder folder;
    paintAllCars(scene);
    gpu::need();
    openGarages(scene);
    BenchScreen screen;
    auto garages = findFirst<Garages>();
    for (auto _ : state) {
        screen.play(100);
        for (int i = 0; i < static_cast<int>(garages->garages.size()); i++) {
            garages->openGarage(i);
            screen.play(100);
        }
        garages->garages.at(garages->selectedGarageId)->play();
        screen.play(400);
    }
    state.counters["MB"] = mostMemory();
    game::reset();
}
BENCHMARK_CAPTURE(garagesWithPaintedCars, CarDecoration, "CarDecoration")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(garagesWithPaintedCars, CarRace, "CarRace")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(garagesWithPaintedCars, CarDash, "CarDash")->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
