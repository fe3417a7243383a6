/*
 * Damages copies of a string in one to three random steps each and hands them to a callback.
 */
#pragma once
#include <algorithm>
#include <functional>
#include <random>
#include <string>

/// Calls `check` with as many damaged forms of a good file: cut, grown, swapped, or with rubbish in it. The same ones
/// in each run.
inline void forMutations(const std::string& good, int count, const std::function<void(const std::string&)>& check) {
    std::mt19937 random(1);
    // An earlier change may have emptied the string; this gives 0 then, where the remainder would
    // divide by zero.
    auto below = [&](size_t end) { return end ? random() % end : 0; };
    for (int i = 0; i < count; i++) {
        std::string bad = good;
        for (int change = 0; change <= i % 3; change++) {
            // At most 39 bytes and not past the end: with 10 bytes and `at` 7, a length of 20
            // becomes 3.
            size_t at = below(bad.size()), length = std::min<size_t>(below(40), bad.size() - at);
            switch (below(6)) {
                case 0:
                    bad.resize(at);
                    break;
                case 1:
                    bad.erase(at, length);
                    break;
                case 2:
                    bad.insert(at, bad.substr(below(bad.size()), 40));
                    break;
                case 3:
                    std::generate_n(bad.begin() + at, length, std::ref(random));
                    break;
                case 4:
                    std::fill_n(bad.begin() + at, std::min<size_t>(length, 4), below(2) ? '\xff' : '\0');
                    break;
                case 5:
                    if (!bad.empty()) bad[at] ^= static_cast<char>(1 << below(8));
            }
        }
        // Changes may do nothing or undo each other, so `check` can run fewer than `count` times.
        if (bad != good) check(bad);
    }
}
