#include <benchmark/benchmark.h>

#include "engine/start_bench.h"

int main(int count, char** words) {
    if (count == 3 && words[1] == std::string("--play")) return playScene(words[2]), 0;
    benchmark::Initialize(&count, words);
    if (benchmark::ReportUnrecognizedArguments(count, words)) return 1;
    benchmark::RunSpecifiedBenchmarks();
}
