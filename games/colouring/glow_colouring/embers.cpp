/*
 * Moves and draws the sparks of fireworks. A burst puts them into the flying list, where each goes
 * to its place in a shape, shines, and falls under gravity until it meets its own ground height.
 * There it is dropped or, by chance, joins the fallen ones, which lie still and are only drawn.
 * Two free functions make the shapes, which a burst scales and places.
 */
#include "games/colouring/glow_colouring/embers.h"

#include <numbers>

#include "engine/canvas.h"

namespace glow_colouring {

namespace {
constexpr float spreading = 0.8f;
constexpr size_t mostFallen = 220;
constexpr int glowingOn = 8;  // one of so many
}  // namespace

void Embers::burst(const Sparks& sparks, Vec2 middle, float size, float shining) {
    for (auto& spark : sparks) {
        Vec2 to = middle + spark.place * size;
        // The age starts a little below zero, which holds a spark in the middle for up to 0.12 s,
        // so they do not all leave at once. The shining time differs too, from 1.4 to 2.3 s by
        // default, so they fall one by one.
        flying.push_back({middle,
                          to,
                          middle,
                          {},
                          spark.colour,
                          randomFloat(-0.12f, 0),
                          shining + randomFloat(0, 0.9f),
                          randomFloat(grass.x, grass.y),
                          spark.size * randomFloat(0.75f, 1.1f)});
    }
}

void Embers::putOut() {
    flying.clear();
    fallen.clear();
}

void Embers::frame() {
    for (auto& one : flying) advance(one);
    std::erase_if(flying, [this](auto& one) {
        if (one.place.y > one.ground) return false;
        if (randomInt(0, glowingOn) == 0) fallen.push_back(one);
        return true;
    });
    // New ones are added at the end, so the oldest go first: of 230 the first 10.
    if (fallen.size() > mostFallen)
        fallen.erase(fallen.begin(), fallen.begin() + static_cast<std::ptrdiff_t>(fallen.size() - mostFallen));
}

void Embers::advance(Ember& one) const {
    constexpr float gravity = 5.5f, air = 0.9f;
    one.age += frameLength;
    Vec2 before = one.place;
    // Until then the age alone gives the place, which stays at the target once 0.8 s are over.
    // With a shining of 1.4 the fall begins at 2.2 s.
    if (one.age < spreading + one.shining) {
        one.place = mix(one.from, one.to, eased(Ease::cubicOut, std::clamp(one.age / spreading, 0.f, 1.f)));
        // Taken from the way just made, for the trail in draw. It is zero for a spark that stands,
        // so the fall begins from rest.
        one.speed = (one.place - before) / frameLength;
    } else {
        // The air takes a share of the speed, so a long fall levels off at about 6 units a second,
        // 5.5 / 0.9.
        one.speed = one.speed * (1 - air * frameLength) - Vec2{0, gravity * frameLength};
        one.place += one.speed * frameLength;
    }
}

Rect Embers::bounds() const {
    constexpr Vec2 reach{2, 2};
    Rect all;
    for (auto list : {&flying, &fallen})
        for (auto& one : *list) {
            Rect own = Rect::around(one.place, reach);
            // An empty rectangle means that nothing has been found yet. Joining it would stretch
            // the bounds to the origin.
            all = all == Rect{} ? own : all.with(own);
        }
    return all;
}

/// Drawn out along its way, and flickering where it stands.
void Embers::draw(Canvas& canvas, const Ember& one) const {
    constexpr float trail = 0.24f, longest = 5, flicker = 11;
    // A speed of 10 adds 2.4 lengths, and from about 21 on it stays at 5.
    float stretch = std::min(longest, one.speed.length() * trail);
    // The size shifts the beat, so sparks of different sizes do not flicker together.
    float size = one.size * (1 + 0.22f * std::sin(one.age * flicker + one.size * 60));
    canvas.picture(picture, Affine::of(one.place, one.speed.angle(), {size * (1 + stretch), size}), colour * one.colour);
}

void Embers::draw(Canvas& canvas) const {
    constexpr float inGrass = 1.2f;
    for (auto& one : fallen)
        canvas.picture(picture, Affine::of(one.place, 0, {one.size * inGrass, one.size * inGrass}), colour * one.colour);
    for (auto& one : flying) draw(canvas, one);
}

// ---- What they make

namespace {
Colour oneOf(const std::vector<Colour>& colours) { return colours.empty() ? Colour{} : randomOf(colours); }
}  // namespace

/// Rings, each in one of the colours.
Embers::Sparks sphereOf(const std::vector<Colour>& colours) {
    constexpr int rings = 4, each = 13;
    Embers::Sparks all;
    for (int ring = 1; ring <= rings; ring++) {
        Colour colour = oneOf(colours);
        // Outer rings hold more, 13, 26, 39 and 52, so the sparks lie equally dense on each.
        for (int i = 0; i < ring * each; i++)
            all.push_back(
                {turned({0.5f * static_cast<float>(ring) / rings, 0}, 360.f * static_cast<float>(i) / (ring * each)), colour});
    }
    return all;
}

Embers::Sparks heartOf(const std::vector<Colour>& colours) {
    constexpr int each = 46;
    Embers::Sparks all;
    for (float size : {1.f, 0.72f, 0.44f}) {
        Colour colour = oneOf(colours);
        for (int i = 0; i < each; i++) {
            float t = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / each;
            // The curve reaches from -17 to about 12 in height, so a division by 30 makes it about
            // 1 high. Three of them lie inside each other.
            Vec2 at{16 * std::pow(std::sin(t), 3.f),
                    13 * std::cos(t) - 5 * std::cos(2 * t) - 2 * std::cos(3 * t) - std::cos(4 * t)};
            all.push_back({at / 30 * size, colour});
        }
    }
    return all;
}

}  // namespace glow_colouring
