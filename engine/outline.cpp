#include "engine/outline.h"

namespace {

using Points = std::vector<Vec2>;

float area(const Points& points) {
    float sum = 0;
    for (size_t i = 0; i < points.size(); i++) sum += cross(points[i], points[(i + 1) % points.size()]);
    return sum / 2;
}
/// How far `c` lies to the left of the way from `a` to `b`.
float side(Vec2 a, Vec2 b, Vec2 c) { return cross(b - a, c - a); }

bool isEar(const Points& points, size_t i) {
    size_t n = points.size();
    Vec2 a = points[(i + n - 1) % n], b = points[i], c = points[(i + 1) % n];
    if (side(a, b, c) <= 0) return false;
    return std::none_of(points.begin(), points.end(), [&](Vec2 p) {
        return p != a && p != b && p != c && side(a, b, p) >= 0 && side(b, c, p) >= 0 && side(c, a, p) >= 0;
    });
}

/// Both joined along a side that they share; nothing if the result is not convex or has too many corners.
Points joined(const Points& one, const Points& other, size_t most) {
    size_t n = one.size(), m = other.size();
    if (n + m - 2 > most) return {};
    for (size_t i = 0; i < n; i++)
        for (size_t j = 0; j < m; j++) {
            if (one[i] != other[(j + 1) % m] || one[(i + 1) % n] != other[j]) continue;
            Points all;
            for (size_t k = 1; k <= n; k++) all.push_back(one[(i + k) % n]);
            for (size_t k = 2; k < m; k++) all.push_back(other[(j + k) % m]);
            for (size_t k = 0; k < all.size(); k++)
                if (side(all[k], all[(k + 1) % all.size()], all[(k + 2) % all.size()]) <= 0) return {};
            return all;
        }
    return {};
}

}  // namespace

std::vector<Points> convexParts(Points rest, size_t most) {
    rest.erase(std::unique(rest.begin(), rest.end()), rest.end());
    while (rest.size() > 1 && rest.front() == rest.back()) rest.pop_back();
    if (area(rest) < 0) std::reverse(rest.begin(), rest.end());

    std::vector<Points> parts;
    while (rest.size() > 2) {
        size_t n = rest.size(), ear = 0;
        while (ear < n && !isEar(rest, ear)) ear++;
        if (ear == n) {  // a corner without width, or sides that cross
            rest.erase(rest.begin());
            continue;
        }
        parts.push_back({rest[(ear + n - 1) % n], rest[ear], rest[(ear + 1) % n]});
        rest.erase(rest.begin() + static_cast<long>(ear));
    }
    for (size_t i = 0; i < parts.size(); i++)
        for (size_t j = i + 1; j < parts.size(); j++)
            if (auto both = joined(parts[i], parts[j], most); !both.empty()) {
                parts[i] = both;
                parts.erase(parts.begin() + static_cast<long>(j));
                j = i;
            }
    return parts;
}
