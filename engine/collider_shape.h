#pragma once
// For the engine's own files: colliders as Box2D sees them.
#include <box2d/b2_distance.h>
#include <box2d/b2_settings.h>

#include <functional>

#include "engine/collider.h"

/// A convex part of a collider: one point is a circle, two are a line or, with a radius, a capsule, more are a polygon.
struct Piece {
    b2Vec2 points[b2_maxPolygonVertices];
    int count = 0;
    float radius = 0;

    void add(Vec2 point) { points[count++] = {point.x, point.y}; }
    b2DistanceProxy proxy() const;
    Rect bounds() const;
    /// As Box2D's own shapes; a capsule is three of them.
    void eachShape(const std::function<void(b2Shape&)>& call) const;
};
/// Whether two parts come closer to each other than `gap`.
bool meet(const Piece& a, const Piece& b, float gap);

struct ColliderShape {
    std::vector<Piece> pieces;
    Rect bounds;
    bool isFormed = false;  ///< `pieces` and `bounds` are as they are now
    bool isThere = false;   ///< to be found; not while it is hidden or off
    uint32_t number = 0;
    bool isHeard = false;  ///< a component on its object handles contacts
    bool isFresh = false;  ///< changed since contacts were last looked for
    uint64_t movedAt = 0;  ///< the frame in which contacts last took its change into account

    static ColliderShape& of(const Collider& collider) { return *collider.shape; }
    static void update(Collider& collider);
    void form(const Collider& collider);
    static void build(const Collider& collider, std::vector<Piece>& pieces, const Affine& world);
    bool meets(const Piece& other, float gap = 0) const;
    bool meets(const ColliderShape& other, float gap) const;
};

namespace colliders {
/// Takes over all changes since it was last called.
void refresh();
/// All that can be found and whose bounds meet an area.
void visit(const Rect& area, const std::function<void(Collider&)>& call);
/// Those that changed since this was last called. Each stays `isFresh` until contacts have looked at it.
std::vector<Ref<Collider>> takeFresh();
}  // namespace colliders
