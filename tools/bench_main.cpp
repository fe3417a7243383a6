#include <benchmark/benchmark.h>

#include "engine/start_bench.h"
#include "engine/touch.h"
#include "world/finger_takes.h"

int main(int count, char** words) {
    whoIsMeant = meantInWorld;
    if (count == 3 && words[1] == std::string("--play")) return playScene(words[2]), 0;
    benchmark::Initialize(&count, words);
    if (benchmark::ReportUnrecognizedArguments(count, words)) return 1;
    benchmark::RunSpecifiedBenchmarks();
}
