#include <benchmark/benchmark.h>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "engine/visual.h"

// The app's own work in a frame of a busy scene: 500 pictures, 100 colliders, 100 tweens and 50 routines, times `range`.
namespace frame_bench {

class Leaf : public Visual {
public:
    COMPONENT(Leaf, Visual)
    Rect bounds() const override { return Rect::around(position(), {1, 1}); }
    void draw(Canvas&) const override {}
};
class Bug : public Component {
public:
    COMPONENT(Bug, Component)
    int met = 0;
    void pressed() override {}
    void contactBegan(Collider&) override { met++; }
    void think() { run(thinking()); }
    Routine thinking() {
        for (;;) {
            co_await nextFrame();
            met += static_cast<int>(collidersAt(position()).size());
        }
    }
};

void busyFrame(benchmark::State& state) {
    game::reset();
    seedRandom(1);
    createObject("eye")->add<Camera>();
    const int times = static_cast<int>(state.range(0));
    // The world grows with what it holds, as a large scene does.
    const float room = std::sqrt(static_cast<float>(times));
    for (int i = 0; i < 100 * times; i++) {
        auto bush = createObject("bush");
        bush->setPosition({randomFloat(-9, 9) * room, randomFloat(-5, 5) * room});
        for (int leaf = 0; leaf < 4; leaf++) createObject("leaf", bush)->add<Leaf>();
        auto bug = createObject("bug", bush);
        bug->setLocalPosition({});
        bug->add<Leaf>();
        bug->add<Circle>()->radius = 0.3f;
        auto mind = bug->add<Bug>();
        auto home = bug->position();
        mind->move(mind, home + Vec2{randomFloat(-2, 2), randomFloat(-2, 2)}, 1).loops(0, Loop::backAndForth);
        if (i % 2) mind->think();
    }
    input::fingerDown(0, {700, 500});
    for (int i = 0; i < 60; i++) game::step();
    for (auto _ : state) game::step();
    game::reset();
}
BENCHMARK(busyFrame)->Arg(1)->Arg(10)->Arg(50)->Unit(benchmark::kMicrosecond);

}  // namespace frame_bench
