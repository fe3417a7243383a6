/*
 * Finds a walkable way by flooding a grid of places around the start, breadth first, until one
 * lies next to the goal. The flood is repeated with less and less room to the walls, so the first
 * way found keeps the widest of the tried distances.
 */
#include "games/mazes/way_through.h"

#include <algorithm>
#include <deque>
#include <map>

namespace {

constexpr float step = 0.2f;
using Field = std::pair<int, int>;

std::vector<Vec2> search(Vec2 from, Vec2 to, const std::function<bool(Vec2)>& isFree) {
    // At 0.2 a step this reaches 16 units to each side, which ends the flood when the goal is
    // walled off.
    constexpr int farthest = 80;  // steps to each side
    auto place = [&](Field field) {
        return from + Vec2{static_cast<float>(field.first), static_cast<float>(field.second)} * step;
    };
    // Also marks the places already seen. The start leads to itself, and the walk back stops
    // there.
    std::map<Field, Field> cameFrom{{{0, 0}, {0, 0}}};
    std::deque<Field> next{{0, 0}};
    while (!next.empty()) {
        Field at = next.front();
        next.pop_front();
        // The goal need not lie on the grid, so one step away is near enough.
        if (distance(place(at), to) <= step) {
            std::vector<Vec2> way{to};
            for (; at != Field{0, 0}; at = cameFrom[at]) way.push_back(place(at));
            way.push_back(from);
            std::ranges::reverse(way);
            return way;
        }
        for (auto [x, y] : {Field{1, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, 1}, {-1, 1}, {1, -1}, {-1, -1}}) {
            Field beside{at.first + x, at.second + y};
            bool isFar = std::max(std::abs(beside.first), std::abs(beside.second)) > farthest;
            if (isFar || cameFrom.contains(beside) || !isFree(place(beside))) continue;
            cameFrom[beside] = at;
            next.push_back(beside);
        }
    }
    return {};
}

}  // namespace

std::vector<Vec2> wayThrough(Vec2 from, Vec2 to, const std::function<bool(Vec2 place, float room)>& isFree) {
    constexpr float narrowest = 0.1f, squeezed = 0.01f, around = 0.5f;
    for (float room : {0.6f, 0.45f, 0.3f, 0.2f, narrowest, squeezed}) {
        // Who has run into a wall stands close to it, or between two.
        auto isOpen = [&](Vec2 place) {
            // With a room of 0.6, a place 0.3 from the start needs only 0.1.
            return isFree(place, distance(place, from) < around ? std::min(room, narrowest) : room);
        };
        if (auto way = search(from, to, isOpen); !way.empty()) return way;
    }
    return {};
}
