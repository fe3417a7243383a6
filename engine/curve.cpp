#include "engine/curve.h"

#include <algorithm>

namespace {

/// How steep a curve is at a key between two others. The harmonic mean keeps it from going past either of them.
float slopeBetween(float before, float after) { return before * after <= 0 ? 0 : 2 * before * after / (before + after); }

}  // namespace

Curve::Curve(std::vector<Key> keys, float length, bool goesRound, Way way) : way(way) {
    std::stable_sort(keys.begin(), keys.end(), [](auto& a, auto& b) { return a.time < b.time; });
    if (goesRound && keys.size() > 1 && keys.front().time <= 0 && keys.back().time >= length) {
        // The end and the start are one moment, unless it begins anew somewhere else, as a wheel does after a full turn.
        goesRound = keys.back().value == keys.front().value;
        if (goesRound) {
            keys.front().ease = keys.back().ease;
            keys.pop_back();
        }
    }
    int count = static_cast<int>(keys.size());
    auto key = [&](int i) {
        int round = (i < 0 ? i - count + 1 : i) / count;
        Key found = keys[i - round * count];
        found.time += static_cast<float>(round) * length;
        return found;
    };
    auto steepness = [&](int i) {
        Key from = key(i), to = key(i + 1);
        return to.time > from.time ? (to.value - from.value) / (to.time - from.time) : 0;
    };
    for (int i = goesRound ? -1 : 0; i < count + goesRound; i++) {
        bool isEnd = !goesRound && (i == 0 || i == count - 1);
        Key at = key(i);
        points.push_back({at.time, at.value, isEnd ? 0 : slopeBetween(steepness(i - 1), steepness(i)),
                          at.ease ? static_cast<int>(*at.ease) : -1});
    }
}

bool Curve::isFlat() const {
    return std::all_of(points.begin(), points.end(), [&](auto& point) { return point.value == points[0].value; });
}

float Curve::at(float time) const {
    size_t next = 0;
    while (next < points.size() && points[next].time <= time) next++;
    if (next == 0) return points[0].value;
    if (next == points.size() || way == Way::stepped) return points[next - 1].value;
    const Point &from = points[next - 1], &to = points[next];
    float span = to.time - from.time, share = (time - from.time) / span;
    if (to.ease >= 0) return mix(from.value, to.value, eased(static_cast<Ease>(to.ease), share));
    float square = share * share, cube = square * share;
    return from.value + (to.value - from.value) * (3 * square - 2 * cube) +
           span * (from.slope * (cube - 2 * square + share) + to.slope * (cube - square));
}
