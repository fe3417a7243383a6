#include <benchmark/benchmark.h>

#include <random>

#include "engine/animator.h"
#include "engine/figure.h"

// What figures in motion cost the app in a frame, all but the drawing of pixels.
static void figuresInMotion(benchmark::State& state) {
    game::reset();
    const Puppet* puppet = Puppet::named("dara");
    if (!puppet) return state.SkipWithError("the content has to be built first");
    for (int i = 0; i < state.range(0); i++) {
        auto object = createObject("Dara");
        object->add<Figure>()->figure.puppet = puppet;
        object->add<Animator>()->play(i % 2 ? "walk" : "dance");
        for (int frame = 0; frame < 7; frame++) game::step();
    }
    for (auto _ : state) game::step();
    game::reset();
}
BENCHMARK(figuresInMotion)->Arg(30)->Unit(benchmark::kMicrosecond);
