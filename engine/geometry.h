#pragma once
#include <algorithm>
#include <cmath>

/// A place or a direction in the world, which is 10 units high; y goes up.
struct Vec2 {
    float x = 0, y = 0;

    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    Vec2 operator/(float f) const { return {x / f, y / f}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    Vec2& operator*=(float f) { return *this = *this * f; }
    bool operator==(const Vec2&) const = default;

    float squaredLength() const { return x * x + y * y; }
    float length() const { return std::sqrt(squaredLength()); }
    /// Length 1, or zero where there is no direction.
    Vec2 direction() const {
        float l = length();
        return l > 0 ? *this / l : Vec2{};
    }
    /// Degrees, counted against the clock from the right.
    float angle() const { return std::atan2(y, x) * 57.29577951f; }
};

inline Vec2 operator*(float f, Vec2 v) { return v * f; }
inline float dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
inline float cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
inline float distance(Vec2 a, Vec2 b) { return (a - b).length(); }
inline float mix(float from, float to, float share) { return from + (to - from) * share; }
inline Vec2 mix(Vec2 from, Vec2 to, float share) { return from + (to - from) * share; }
/// One step of at most `step` from one place towards another, never past it.
inline Vec2 towards(Vec2 from, Vec2 to, float step) {
    float left = distance(from, to);
    return left <= step ? to : from + (to - from) * (step / left);
}
/// Turned by degrees, against the clock.
inline Vec2 turned(Vec2 v, float degrees) {
    float r = degrees * 0.01745329252f, c = std::cos(r), s = std::sin(r);
    return {v.x * c - v.y * s, v.x * s + v.y * c};
}

/// A rectangle between two corners; `min` is at the lower left.
struct Rect {
    Vec2 min, max;

    static Rect around(Vec2 middle, Vec2 size) { return {middle - size / 2, middle + size / 2}; }
    Vec2 size() const { return max - min; }
    Vec2 middle() const { return (min + max) / 2; }
    bool holds(Vec2 p) const { return p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y; }
    /// How far `p` lies from its left to its right and from below to its top: from 0 to 1 inside.
    Vec2 shareOf(Vec2 p) const { return {(p.x - min.x) / (max.x - min.x), (p.y - min.y) / (max.y - min.y)}; }
    /// The place in it that is nearest to `p`.
    Vec2 nearest(Vec2 p) const { return {std::clamp(p.x, min.x, max.x), std::clamp(p.y, min.y, max.y)}; }
    bool meets(const Rect& o) const { return min.x <= o.max.x && o.min.x <= max.x && min.y <= o.max.y && o.min.y <= max.y; }
    Rect shrunk(float rim) const { return {min + Vec2{rim, rim}, max - Vec2{rim, rim}}; }
    Rect with(const Rect& o) const {
        return {{std::min(min.x, o.min.x), std::min(min.y, o.min.y)}, {std::max(max.x, o.max.x), std::max(max.y, o.max.y)}};
    }
    bool operator==(const Rect&) const = default;
};

/// Red, green, blue and how solid it is, each from 0 to 1; not multiplied with each other.
struct Colour {
    float r = 1, g = 1, b = 1, a = 1;

    static Colour bytes(int r, int g, int b, int a = 255) { return {r / 255.f, g / 255.f, b / 255.f, a / 255.f}; }
    Colour operator*(const Colour& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    Colour faded(float alpha) const { return {r, g, b, alpha}; }
    /// Two colours are the same when no eye could tell them apart.
    bool operator==(const Colour& o) const {
        float dr = r - o.r, dg = g - o.g, db = b - o.b, da = a - o.a;
        return dr * dr + dg * dg + db * db + da * da < 9.99999944e-11f;
    }
};
inline Colour mix(const Colour& f, const Colour& t, float s) {
    return {mix(f.r, t.r, s), mix(f.g, t.g, s), mix(f.b, t.b, s), mix(f.a, t.a, s)};
}

/// Turns places of one space into places of another: x' = a x + c y + tx, y' = b x + d y + ty.
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    static Affine of(Vec2 place, float degrees, Vec2 scale) {
        float r = degrees * 0.01745329252f, co = std::cos(r), si = std::sin(r);
        return {co * scale.x, si * scale.x, -si * scale.y, co * scale.y, place.x, place.y};
    }
    Vec2 operator()(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// The upright rectangle that a moved one fills.
    Rect around(const Rect& r) const {
        Vec2 middle = (*this)(r.middle()), half = r.size() / 2;
        Vec2 reach{std::abs(a) * half.x + std::abs(c) * half.y, std::abs(b) * half.x + std::abs(d) * half.y};
        return {middle - reach, middle + reach};
    }
    Vec2 direction(Vec2 v) const { return {a * v.x + c * v.y, b * v.x + d * v.y}; }
    /// First `o`, then this.
    Affine operator*(const Affine& o) const {
        return {a * o.a + c * o.b, b * o.a + d * o.b,        a * o.c + c * o.d,
                b * o.c + d * o.d, a * o.tx + c * o.ty + tx, b * o.tx + d * o.ty + ty};
    }
    float determinant() const { return a * d - b * c; }
    /// The way back. Where a direction was scaled to nothing, it counts as 1.
    Affine inverse() const {
        float det = determinant();
        if (std::abs(det) < 1e-12f) return {1, 0, 0, 1, -tx, -ty};
        float i = 1 / det;
        return {d * i, -b * i, -c * i, a * i, (c * ty - d * tx) * i, (b * tx - a * ty) * i};
    }
    bool operator==(const Affine&) const = default;
};
