/*
 * Files the bounds of colliders under each square of side 2 that they touch, hashed into 4096
 * buckets; bounds over too many squares go into one common list. The squares are worked out anew
 * from the bounds at each call, so `remove` and `move` must be given exactly those stored last.
 * Different squares can share a bucket, which is why entries carry their own square. The pointers
 * are not owned: a collider has to be removed before it is destroyed.
 */
#pragma once
// For the engine's own files: where colliders are, in squares of the world, so that a query looks only at those near it.
#include <array>
#include <vector>

#include "engine/collider.h"

class ColliderGrid {
public:
    void add(Collider* collider, const Rect& bounds) {
        Squares squares(bounds);
        // Ground from (0, 0) to (100, 1) touches 51 squares and so goes into `large`.
        if (squares.count() > most)
            large.push_back({0, 0, bounds, collider});
        else
            squares.each([&](int x, int y) { bucket(x, y).push_back({x, y, bounds, collider}); });
    }
    void remove(const Collider* collider, const Rect& bounds) {
        auto drop = [&](std::vector<Entry>& all, int x, int y) {
            for (auto& one : all)
                if (one.collider == collider && one.x == x && one.y == y) {
                    // The last entry fills the gap, so the order within a bucket is not kept.
                    one = all.back();
                    return all.pop_back();
                }
        };
        Squares squares(bounds);
        if (squares.count() > most)
            drop(large, 0, 0);
        else
            squares.each([&](int x, int y) { drop(bucket(x, y), x, y); });
    }
    void move(Collider* collider, const Rect& from, const Rect& to) {
        Squares squares(to);
        // Within the same squares it is enough to rewrite the bounds. Large ones take the long
        // way, since their entry is not in the buckets.
        if (squares != Squares(from) || squares.count() > most) {
            remove(collider, from);
            return add(collider, to);
        }
        squares.each([&](int x, int y) {
            for (auto& one : bucket(x, y))
                if (one.collider == collider && one.x == x && one.y == y) one.bounds = to;
        });
    }

    /// Each collider whose bounds meet the area, once.
    void find(const Rect& area, std::vector<Collider*>& found) const {
        for (auto& one : large)
            if (one.bounds.meets(area)) found.push_back(one.collider);
        // A collider in several squares counts in the first that it shares with the area.
        auto look = [&](const Entry& one) {
            if (!one.bounds.meets(area)) return;
            // The lower left corner of the overlap. Bounds from (1, 1) to (5, 1.5) and an area
            // from (3, 0) to (9, 2) give (3, 1), so only the entry in square (1, 0) reports the
            // collider.
            Vec2 first{std::max(one.bounds.min.x, area.min.x), std::max(one.bounds.min.y, area.min.y)};
            if (square(first.x) == one.x && square(first.y) == one.y) found.push_back(one.collider);
        };
        Squares squares(area);
        // For a huge area it is cheaper to walk each bucket once than to go through its squares.
        if (squares.count() > static_cast<int64_t>(buckets.size())) {
            for (auto& all : buckets)
                for (auto& one : all) look(one);
        } else
            squares.each([&](int x, int y) {
                // Without comparing the square, an entry could be looked at twice when two squares
                // of the area share a bucket.
                for (auto& one : buckets[index(x, y)])
                    if (one.x == x && one.y == y) look(one);
            });
    }

private:
    struct Entry {
        int x, y;
        Rect bounds;
        Collider* collider;
    };
    static int square(float place) {
        constexpr float size = 2, farthest = 1e6;
        // Rounds down, so -1 falls into square -1, not 0. The clamp keeps the value within an
        // `int`; all that lies farther out shares the outermost squares.
        return static_cast<int>(std::floor(std::clamp(place / size, -farthest, farthest)));
    }
    struct Squares {
        int left, bottom, right, top;
        explicit Squares(const Rect& area)
            : left(square(area.min.x)), bottom(square(area.min.y)), right(square(area.max.x)), top(square(area.max.y)) {}
        bool operator==(const Squares&) const = default;
        // Up to about 2 million squares each way, whose product would overflow an `int`.
        int64_t count() const { return int64_t{right - left + 1} * (top - bottom + 1); }
        template <class Call>
        void each(Call&& call) const {
            for (int y = bottom; y <= top; y++)
                for (int x = left; x <= right; x++) call(x, y);
        }
    };
    static size_t index(int x, int y) {
        // Unsigned, so that negative squares wrap in a defined way; square (1, 0) goes to bucket
        // 1117.
        return (static_cast<uint32_t>(x) * 73856093u ^ static_cast<uint32_t>(y) * 19349663u) % 4096;
    }
    std::vector<Entry>& bucket(int x, int y) { return buckets[index(x, y)]; }

    static constexpr int64_t most = 36;  ///< larger ones would stand in too many squares
    std::array<std::vector<Entry>, 4096> buckets;
    std::vector<Entry> large;
};
