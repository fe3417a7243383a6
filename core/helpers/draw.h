#pragma once
#include <algorithm>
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

/// Any number from 0 to `count`, which is left out, but none of those that are taken.
inline int drawOther(int count, const std::vector<int>& taken) {
    std::vector<int> free;
    for (int i = 0; i < count; i++)
        if (std::ranges::find(taken, i) == taken.end()) free.push_back(i);
    return randomOf(free);
}
