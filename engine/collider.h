#pragma once
#include "engine/game.h"

/// A shape that can be touched, hit and found. Sizes are in the object's own units, so they grow with its scale.
class Collider : public Component {
public:
    static const TypeInfo& type();
    static std::string_view typeName() { return "Collider"; }

    Vec2 offset;
    /// Others pass through; only contacts are told.
    bool isTrigger = false;

    virtual bool holds(Vec2 worldPoint) const = 0;
    /// In the world.
    virtual Rect bounds() const = 0;
};

class Box : public Collider {
public:
    COMPONENT(Box, Collider, size, offset, isTrigger)
    Vec2 size{1, 1};
    bool holds(Vec2 worldPoint) const override;
    Rect bounds() const override;
};
class Circle : public Collider {
public:
    COMPONENT(Circle, Collider, radius, offset, isTrigger)
    float radius = 0.5f;
    bool holds(Vec2 worldPoint) const override;
    Rect bounds() const override;
};

/// What is found at a place: hits come front-most first, hits along a way nearest first. Every collider that is switched
/// on and shown is found, also one that only a finger or a tween moves, and changes count at once.
struct Hit {
    Ref<Collider> collider;
    Vec2 point;
    Vec2 normal;
    float distance = 0;
};
struct Query {
    std::string group;  ///< only things of this group; empty for all
};
std::vector<Ref<Collider>> collidersAt(Vec2 point, const Query& query = {});
std::vector<Ref<Collider>> collidersInBox(Vec2 middle, Vec2 size, float degrees = 0, const Query& query = {});
std::vector<Ref<Collider>> collidersInCircle(Vec2 middle, float radius, const Query& query = {});
std::vector<Hit> castRay(Vec2 from, Vec2 direction, float length, const Query& query = {});
