#pragma once
#include <numeric>
#include <vector>

#include "engine/game.h"

/// So many different numbers from 0 to `count`, which is left out, in any order.
inline std::vector<int> draw(int count, int howMany) {
    std::vector<int> all(count);
    std::iota(all.begin(), all.end(), 0);
    shuffle(all);
    all.resize(howMany);
    return all;
}
