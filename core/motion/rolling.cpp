#include "core/motion/rolling.h"

void Rolling::enabled() { last = position().x; }

void Rolling::lateFrame() {
    float way = position().x - std::exchange(last, position().x);
    if (way == 0) return;
    float size = object().scale().x;  // less than 0 in a car that was mirrored
    object().setLocalTurn(object().localTurn() - way / (radius * size) * 57.29578f);
}
