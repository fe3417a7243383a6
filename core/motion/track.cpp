#include "core/motion/track.h"

#include <cmath>

namespace {
constexpr float step = 0.1f;  // between two marks
constexpr size_t most = 600;
}  // namespace

void Track::begin(Vec2 place) {
    marks = {place};
    leader = place;
    gone = 0;
}

void Track::cameFrom(Vec2 place, float length) {
    Vec2 last = marks.back();
    auto count = std::lround(length / step);
    for (long i = 1; i <= count; i++) marks.push_back(mix(last, place, static_cast<float>(i) / static_cast<float>(count)));
}

void Track::goTo(Vec2 place) {
    gone += distance(leader, place);
    leader = place;
    while (distance(marks.front(), place) >= step) marks.push_front(towards(marks.front(), place, step));
    if (marks.size() > most) marks.resize(most);
}

Vec2 Track::behind(float way) const {
    float past = (way - distance(leader, marks.front())) / step;
    if (past <= 0) return towards(leader, marks.front(), way);
    auto mark = static_cast<size_t>(past);
    if (mark + 1 >= marks.size()) return marks.back();
    return mix(marks[mark], marks[mark + 1], past - static_cast<float>(mark));
}
