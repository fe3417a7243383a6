#pragma once
#include "engine/game.h"

struct ColliderShape;
struct Piece;

/// A shape that can be touched, hit and found. Its measures are in the object's own units, so they grow with its scale;
/// scaled to nothing, it is not there.
class Collider : public Component {
public:
    using ComponentType = Collider;
    static const TypeInfo& type();
    static std::string_view typeName() { return "Collider"; }

    /// One of its measures. Read it like a plain value; what is assigned takes effect at once.
    template <class T>
    class Measure {
    public:
        explicit Measure(Collider* of, T value = {}) : of(of), value(std::move(value)) {}
        Measure(const Measure&) = delete;
        Measure& operator=(const Measure& to) { return *this = to.value; }
        Measure& operator=(T to) {
            value = std::move(to);
            of->reshaped();
            return *this;
        }
        operator const T&() const { return value; }
        const T& operator*() const { return value; }
        const T* operator->() const { return &value; }

    private:
        Collider* of;
        T value;
    };

    Measure<Vec2> offset{this};
    /// Bodies pass through; contacts are told all the same.
    bool isTrigger = false;
    // How bodies meet it.
    float bounce = 0;  ///< 1 throws back with full speed
    float friction = 0.4f;

    bool holds(Vec2 worldPoint) const;
    /// In the world.
    Rect bounds() const;

    Collider();
    ~Collider() override;

protected:
    /// Adds its convex parts as they lie in the world.
    virtual void build(std::vector<Piece>& pieces, const Affine& world) const = 0;

    void reshaped();

private:
    friend struct ColliderShape;
    std::unique_ptr<ColliderShape> shape;
};

template <class T>
struct FieldType<Collider::Measure<T>> {
    static void read(const FieldReader& from, Collider::Measure<T>& to) {
        T value = to;
        FieldType<T>::read(from, value);
        to = std::move(value);
    }
};

class Box : public Collider {
public:
    COMPONENT(Box, Collider, size)
    Measure<Vec2> size{this, {1, 1}};

protected:
    void build(std::vector<Piece>& pieces, const Affine& world) const override;
};

/// Stays round: of two different scales the larger one counts.
class Circle : public Collider {
public:
    COMPONENT(Circle, Collider, radius)
    Measure<float> radius{this, 0.5f};

protected:
    void build(std::vector<Piece>& pieces, const Affine& world) const override;
};

/// A box whose short sides are half circles.
class Capsule : public Collider {
public:
    COMPONENT(Capsule, Collider, size)
    Measure<Vec2> size{this, {1, 2}};

protected:
    void build(std::vector<Piece>& pieces, const Affine& world) const override;
};

/// Any closed outline; its sides must not cross. Without points it is that of the object's picture.
class Outline : public Collider {
public:
    COMPONENT(Outline, Collider, points)
    Measure<std::vector<Vec2>> points{this};
    /// To be called when the object shows another picture.
    void fit() { reshaped(); }

protected:
    void build(std::vector<Piece>& pieces, const Affine& world) const override;

private:
    mutable std::vector<Vec2> cut;  ///< the points that `parts` were made from
    mutable std::vector<std::vector<Vec2>> parts;
};

/// An open line, such as the ground: it has no inside.
class Edge : public Collider {
public:
    COMPONENT(Edge, Collider, points, isPlatform)
    Measure<std::vector<Vec2>> points{this};
    bool isPlatform = false;  ///< carries bodies, but lets them through from below

protected:
    void build(std::vector<Piece>& pieces, const Affine& world) const override;
};

// ---- What is found at a place. Every collider that is switched on and shown is found, also one that only a finger or a
// tween moves, and changes count at once.

struct Query {
    std::string group;  ///< only things of this group; empty for all
};
/// Front-most first. In the draw list a collider lies where its front-most picture lies; pictures below a nearer collider
/// do not count. One without a picture lies right before that of the nearest thing above it that has one.
/// What a scroll view cuts off is not there.
std::vector<Ref<Collider>> collidersAt(Vec2 point, const Query& query = {});
std::vector<Ref<Collider>> collidersInBox(Vec2 middle, Vec2 size, float degrees = 0, const Query& query = {});
std::vector<Ref<Collider>> collidersInCircle(Vec2 middle, float radius, const Query& query = {});

struct Hit {
    Ref<Collider> collider;
    Vec2 point;
    Vec2 normal;  ///< none where the way began inside
    float distance = 0;
};
/// Nearest first, beginning with what holds the start.
std::vector<Hit> castRay(Vec2 from, Vec2 direction, float length, const Query& query = {});
/// What a box meets on its way.
std::vector<Hit> castBox(Vec2 middle, Vec2 size, float degrees, Vec2 direction, float length, const Query& query = {});
