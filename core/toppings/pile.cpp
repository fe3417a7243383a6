/*
 * Finds things in a pile that nobody can see any more. It notes the draw place and bounds of each,
 * sorts them from the lowest up, and tests a few spots of each against all that lie above it. The
 * result holds indices into the pile as it was given.
 */
#include "core/toppings/pile.h"

#include <algorithm>
#include <numeric>

namespace {

/// Of most pictures the corners are empty.
bool covers(const Rect& thing, Vec2 place) {
    // Counts as solid only an ellipse of nine tenths of the bounds. For a box 2 by 1 it reaches
    // 0.9 sideways and 0.45 up: a spot at (0.8, 0) is covered, one at (0.8, 0.3) is not.
    constexpr float solid = 0.9f;
    Vec2 away = place - thing.middle(), reach = thing.size() * (solid / 2);
    return Vec2{away.x / reach.x, away.y / reach.y}.length() < 1;
}

}  // namespace

std::vector<size_t> hiddenInPile(const std::vector<Object*>& pile, size_t enough) {
    // The middle and eight spots around it must all be covered, though not by the same thing. The
    // spots lie at 0.36 of the size, or 72% of the way to the edge.
    constexpr int spots = 8;
    constexpr float rim = 0.36f;  // from the middle, of the size
    std::vector<std::pair<DrawPlace, Rect>> seen;
    for (Object* one : pile) {
        auto visual = one->getBelow<Visual>();
        seen.emplace_back(visual ? drawPlace(*visual) : DrawPlace{}, boundsOf(*one));
    }
    std::vector<size_t> upwards(pile.size()), hidden;
    std::iota(upwards.begin(), upwards.end(), 0);
    std::ranges::sort(upwards, [&](size_t a, size_t b) { return seen[a].first < seen[b].first; });
    // Stops as soon as only enough would be left: of 61 things with 60 allowed, at most one goes,
    // the lowest that is hidden. Fewer go if too few are hidden.
    for (auto one = upwards.begin(); one != upwards.end() && pile.size() - hidden.size() > enough; ++one) {
        const Rect& box = seen[*one].second;
        auto isCovered = [&](Vec2 place) {
            return std::any_of(one + 1, upwards.end(), [&](size_t above) { return covers(seen[above].second, place); });
        };
        bool isHidden = isCovered(box.middle());
        for (int i = 0; i < spots && isHidden; i++)
            isHidden = isCovered(box.middle() + box.size() * turned({rim, 0}, 360.f / spots * static_cast<float>(i)));
        if (isHidden) hidden.push_back(*one);
    }
    return hidden;
}
