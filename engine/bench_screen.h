#pragma once
#include <sys/resource.h>

#include "engine/draw_list.h"
#include "engine/game.h"

/// For benchmarks: a tablet's screen that nobody sees. The gpu has to be there.
class BenchScreen {
public:
    void play(int frames) {
        for (int i = 0; i < frames; i++) {
            game::step();
            draw();
        }
    }
    void draw() {
        drawScenes(screen.framebuffer, {0, 0, 1440, 1080}, kept);
        screen.read(0, 0, 1, 1);  // waits until it is there
    }

private:
    gpu::Surface screen{1440, 1080};
    KeptScreen kept;
};

/// The most that the whole program has taken so far, in MB; a benchmark that tells it is run alone.
inline double mostMemory() {
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    return static_cast<double>(used.ru_maxrss) / 1024;
}
