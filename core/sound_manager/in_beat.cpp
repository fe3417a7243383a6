#include "core/sound_manager/in_beat.h"

#include <cmath>

void keepInBeat(Animator& dancer, double heard, float beat) {
    if (beat <= 0) return;
    constexpr double haste = 5;  // the more it is late, the faster it goes
    double late = std::remainder(heard - dancer.progress() * dancer.length(), beat);
    dancer.speed = static_cast<float>(std::clamp(1 + haste * late, 0.3, 2.5));
}
