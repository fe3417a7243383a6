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

// ---- Pictures

namespace {

/// Walks around a solid place, which stays on the left, and notes where the way turns.
class Walker {
public:
    explicit Walker(const Texture& picture)
        : width(picture.width()), height(picture.height()), pixels(picture.pixels()), isWalked(pixels.size()) {}

    std::vector<Points> all() {
        std::vector<Points> ways;
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
                if (isSolid(x, y) && !isSolid(x - 1, y) && !isWalked[index(x, y)]) ways.push_back(walk(x, y));
        return ways;
    }

private:
    bool isSolid(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height && pixels[index(x, y)].a > 127; }
    size_t index(int x, int y) const { return static_cast<size_t>(y) * width + x; }

    /// Begins downwards on the left side of a pixel.
    Points walk(int x, int y) {
        const int startX = x, startY = y + 1;
        int atX = startX, atY = startY, stepX = 0, stepY = -1;
        Points turns;
        do {
            if (stepY < 0) isWalked[index(atX, atY - 1)] = true;
            atX += stepX;
            atY += stepY;
            // The pixels before it, on the left and on the right.
            auto before = [&](int side) {
                return isSolid(atX + (stepX - side * stepY - 1) / 2, atY + (stepY + side * stepX - 1) / 2);
            };
            int turn = before(-1) ? -1 : before(1) ? 0 : 1;
            if (turn == 0) continue;
            turns.push_back({static_cast<float>(atX), static_cast<float>(atY)});
            std::swap(stepX, stepY);
            (turn > 0 ? stepX : stepY) *= -1;
        } while (atX != startX || atY != startY || stepY >= 0);
        return turns;
    }

    int width, height;
    std::span<const Pixel> pixels;
    std::vector<bool> isWalked;
};

/// Leaves out what lies closer than `blur` to the straight way between two points.
void simplify(const Points& points, size_t from, size_t to, float blur, Points& kept) {
    Vec2 a = points[from], b = points[to % points.size()];
    size_t farthest = from;
    float most = blur;
    for (size_t i = from + 1; i < to; i++) {
        Vec2 along = (b - a).direction();
        float away = along == Vec2{} ? distance(a, points[i]) : std::abs(cross(along, points[i] - a));
        if (away > most) {
            most = away;
            farthest = i;
        }
    }
    if (farthest == from) return kept.push_back(a);
    simplify(points, from, farthest, blur, kept);
    simplify(points, farthest, to, blur, kept);
}

}  // namespace

std::vector<Points> outlinesOf(const Texture& picture) {
    const float size = static_cast<float>(std::max(picture.width(), picture.height()));
    std::vector<Points> outlines;
    for (auto& way : Walker(picture).all()) {
        if (area(way) < size * size / 1000) continue;
        Points kept;
        simplify(way, 0, way.size(), std::max(1.f, size / 100), kept);
        if (kept.size() > 2) outlines.push_back(std::move(kept));
    }
    return outlines;
}
