#include <benchmark/benchmark.h>

#include "engine/text_layout.h"

static void layOutALabelOf60Letters(benchmark::State& state) {
    TextStyle style{.font = Font("round"), .width = state.range(0) / 10.f};
    for (auto _ : state) benchmark::DoNotOptimize(layOut("With an account your child’s progress is kept safe. Hello you", style));
}
BENCHMARK(layOutALabelOf60Letters)->Arg(0)->Arg(60);
