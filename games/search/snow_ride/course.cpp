#include "games/search/snow_ride/course.h"

#include <cmath>

#include "engine/canvas.h"
#include "engine/palette.h"

namespace snow_ride {

namespace {
constexpr float trackDepth = 0.55f, snowDepth = 12;
constexpr float stripe = 3;  // of one colour
}  // namespace

float Course::height(float x) const {
    auto next = std::ranges::upper_bound(points, x, {}, &Vec2::x);
    if (next == points.begin()) return points.front().y;
    if (next == points.end()) return points.back().y;
    Vec2 from = next[-1], to = *next;
    float share = (x - from.x) / (to.x - from.x);
    return from.y + (to.y - from.y) * share * share * (3 - 2 * share);
}

const Vec2* Course::leapAt(float x) const {
    auto leap = std::ranges::find_if(leaps, [&](Vec2 one) { return x > one.x && x < one.y; });
    return leap == leaps.end() ? nullptr : &*leap;
}

float Course::wayHeight(float x) const {
    const Vec2* leap = leapAt(x);
    if (!leap) return height(x);
    float length = leap->y - leap->x, share = (x - leap->x) / length, arc = length * 0.8f;
    return height(leap->x) * (1 - share) + height(leap->y) * share + arc * share * (1 - share);
}

float Course::slope(float x) const {
    constexpr float step = 0.1f;
    return (wayHeight(x + step) - wayHeight(x - step)) / (2 * step);
}

void Course::created() {
    for (Object* thing : object().children())
        thing->setLocalPosition(thing->localPosition() + Vec2{0, height(thing->localPosition().x)});
}

Colour Course::trackColour(float x) const {
    if (x > painted || paints.empty()) return ice;
    return paints[static_cast<size_t>(std::max(0.f, x) / stripe) % paints.size()];
}

Rect Course::bounds() const {
    Rect box{points.front(), points.front()};
    for (Vec2 point : points) box = box.with({point - Vec2{0, snowDepth}, point});
    return object().world().around(box);
}

void Course::draw(Canvas& canvas) const {
    const Affine& world = object().world();
    constexpr float step = 0.25f;
    static const Colour snow = ::colour("milk-light"), shade = ::colour("sky-light"), deep = ::colour("sky-mid");
    Rect view = canvas.view();
    float from = std::floor(world.inverse()(view.min).x / step) * step, to = world.inverse()(view.max).x + step;
    // Each column is a band from one depth below the snow's edge to another.
    for (float x = from; x < to; x += step) {
        Vec2 left{x, height(x)}, right{x + step, height(x + step)};
        auto band = [&](float top, float bottom, const Colour& above, const Colour& below) {
            canvas.area({world(left - Vec2{0, top}), world(right - Vec2{0, top}), world(right - Vec2{0, bottom}),
                         world(left - Vec2{0, bottom})},
                        {above * colour, above * colour, below * colour, below * colour});
        };
        float soft = canvas.pixel();
        band(0, 2.2f, snow, shade);
        band(2.2f, snowDepth, shade, deep);
        band(-soft, 0, snow.faded(0), snow);
        if (x < trackFrom || leapAt(x + step / 2)) continue;
        Colour track = trackColour(x), side = mix(track, ::colour("ink"), 0.25f);
        band(0.1f, trackDepth, track, track);
        band(trackDepth, trackDepth + 0.12f, side, side);
        band(trackDepth + 0.12f, trackDepth + 0.12f + soft, side, side.faded(0));
    }
}

}  // namespace snow_ride
