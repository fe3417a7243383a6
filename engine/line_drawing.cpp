/*
 * Draws lines and trails as bands of four-cornered areas with soft edges. LineDrawing::draw()
 * brings its points into the world and gives them to a Pen, whole or cut into dashes;
 * Trail::draw() gives one point for each mark, thinner and fainter the older it is. The pen joins
 * a band for each stretch with round ends and corners. It takes its directions from neighbouring
 * points, so these must not lie on the same place.
 */
#include "engine/line_drawing.h"

#include <numeric>
#include <span>

#include "engine/canvas.h"

namespace {

struct Point {
    Vec2 place;
    float half = 0;  ///< of the width
    Colour colour;
};

/// Draws bands whose edges end softly within one pixel.
class Pen {
public:
    explicit Pen(Canvas& canvas) : canvas(canvas), soft(canvas.pixel()) {}

    void line(std::span<const Point> points) {
        if (points.empty()) return;
        size_t last = points.size() - 1;
        if (last == 0) return disc(points[0], 0, 360);
        Vec2 way = (points[1].place - points[0].place).direction();
        // The half disc lies behind the start: for a line to the right it goes from 90 to 270
        // degrees, and the one at the end from -90 to 90.
        disc(points[0], way.angle() + 90, 180);
        Vec2 side = across(way);
        for (size_t i = 0; i < last; i++) {
            // The last stretch has no follower and takes its own direction, which counts as smooth
            // and gives a straight end.
            Vec2 next = i + 1 < last ? (points[i + 2].place - points[i + 1].place).direction() : way;
            // Neighbours share their corner, but where the line turns sharply it gets a round one.
            constexpr float sharp = 0.7f;
            // For directions of length 1 this is the cosine of the turn, so turns up to about 45
            // degrees are smooth.
            bool isSmooth = dot(way, next) > sharp;
            Vec2 middle = (way + next).direction();
            // The shared corner lies on the line halfway between both directions, and is moved
            // outwards so that the band keeps its width: a turn of 40 degrees gives 1 / cos 20,
            // about 1.06.
            Vec2 end = isSmooth ? across(middle) * (1 / dot(middle, way)) : across(way);
            band(points[i], side, points[i + 1], end);
            if (!isSmooth) disc(points[i + 1], 0, 360);
            side = isSmooth ? end : across(next);
            way = next;
        }
        disc(points[last], way.angle() - 90, 180);
    }

private:
    static Vec2 across(Vec2 way) { return {-way.y, way.x}; }

    void band(const Point& from, Vec2 fromSide, const Point& to, Vec2 toSide) {
        Colour a = from.colour, b = to.colour, noA = a.faded(0), noB = b.faded(0);
        // Full colour ends half a pixel inside the edge, and the fading ends half a pixel outside:
        // with a pixel of 1 and a half width of 3, at 2.5 and 3.5. For lines thinner than a pixel
        // the core is 0 and the soft edge remains.
        float inA = std::max(0.f, from.half - soft / 2), inB = std::max(0.f, to.half - soft / 2);
        float outA = inA + soft, outB = inB + soft;
        Vec2 p = from.place, q = to.place;
        canvas.area({p - fromSide * inA, q - toSide * inB, q + toSide * inB, p + fromSide * inA}, {a, b, b, a});
        for (float way : {1.f, -1.f})
            canvas.area(
                {p + fromSide * (inA * way), q + toSide * (inB * way), q + toSide * (outB * way), p + fromSide * (outA * way)},
                {a, b, noB, noA});
    }

    /// A part of a disc, from an angle on against the clock.
    void disc(const Point& at, float from, float degrees) {
        float in = std::max(0.f, at.half - soft / 2), out = in + soft;
        // Bigger discs get more steps: a half disc with a radius of 16 pixels gets 4 * 180 / 60 =
        // 12.
        int steps = std::clamp(static_cast<int>(std::sqrt(at.half / soft) * degrees / 60), 2, 40);
        Colour none = at.colour.faded(0);
        Vec2 last = turned({1, 0}, from);
        for (int i = 1; i <= steps; i++) {
            Vec2 next = turned({1, 0}, from + degrees * static_cast<float>(i) / static_cast<float>(steps));
            canvas.area({at.place, at.place + last * in, at.place + next * in, at.place}, at.colour);
            canvas.area({at.place + last * in, at.place + last * out, at.place + next * out, at.place + next * in},
                        {at.colour, none, none, at.colour});
            last = next;
        }
    }

    Canvas& canvas;
    float soft;
};

/// Cuts a line into dashes, with gaps as long.
template <class Call>
void eachDash(std::span<const Point> points, float length, Call&& call) {
    // Needs at least one point. What is left of a dash or gap is carried over corners, so a dash
    // can bend. With a length of 2, a line from 0 to 7 gives dashes from 0 to 2 and from 4 to 6,
    // and ends in a gap.
    std::vector<Point> dash{points[0]};
    float left = length;
    bool isGap = false;
    for (size_t i = 1; i < points.size(); i++) {
        Point from = points[i - 1], to = points[i];
        while (distance(from.place, to.place) > left) {
            from.place = towards(from.place, to.place, left);
            if (!isGap) {
                dash.push_back(from);
                call(dash);
            }
            dash.assign(1, from);
            isGap = !isGap;
            left = length;
        }
        left -= distance(from.place, to.place);
        if (!isGap) dash.push_back(to);
    }
    if (!isGap && dash.size() > 1) call(dash);
}

Rect around(Rect box, float width) { return {box.min - Vec2{width, width} / 2, box.max + Vec2{width, width} / 2}; }

}  // namespace

// ---- Lines

void LineDrawing::growTo(Vec2 place, float least) {
    // The points are kept in the object's own measure, and so is `least`: on an object scaled by
    // 2, 0.1 means 0.2 in the world.
    Vec2 local = object().world().inverse()(place);
    if (points.empty() || distance(points.back(), local) > least) points.push_back(local);
}

float LineDrawing::length() const {
    float sum = 0;
    for (size_t i = 1; i < points.size(); i++) sum += distance(points[i - 1], points[i]);
    return sum;
}

Rect LineDrawing::bounds() const {
    if (points.empty()) return {};
    Rect box{points[0], points[0]};
    for (Vec2 point : points) box = box.with({point, point});
    return object().world().around(around(box, width));
}

void LineDrawing::draw(Canvas& canvas) const {
    if (points.empty() || width <= 0) return;
    const Affine& world = object().world();
    // A line has one width even if its object is stretched unevenly: scales of 2 and 8 give the
    // root of 16, so 4.
    float half = width / 2 * std::sqrt(std::abs(world.determinant()));
    std::vector<Point> line;
    line.reserve(points.size());
    for (Vec2 point : points)
        if (Vec2 place = world(point); line.empty() || place != line.back().place) line.push_back({place, half, colour.faded(1)});
    // The points are opaque and the whole is faded at once; otherwise bands and discs would show
    // where they overlap.
    canvas.asOne(colour.a, [&] {
        Pen pen(canvas);
        float seenDash = dash * half / (width / 2);
        if (seenDash > canvas.pixel())  // finer ones look like a whole line, and flat things have endlessly many
            eachDash(line, seenDash, [&](auto& one) { pen.line(one); });
        else
            pen.line(line);
    });
}

// ---- Trails

void Trail::lateFrame() {
    // The youngest mark is in front and the oldest at the back, so removing can stop at the first
    // that is young enough. A thing that stands still adds no new ones, and its trail runs out.
    for (auto& mark : marks) mark.age += frameSeconds();
    while (!marks.empty() && marks.back().age > seconds) marks.pop_back();
    constexpr float least = 0.02f;
    if (marks.empty() || distance(marks.front().place, position()) > least) marks.push_front({position(), 0});
}

Rect Trail::bounds() const {
    if (marks.size() < 2) return {};
    Rect box{marks[0].place, marks[0].place};
    for (auto& mark : marks) box = box.with({mark.place, mark.place});
    return around(box, width);
}

void Trail::draw(Canvas& canvas) const {
    if (marks.size() < 2) return;
    std::vector<Point> band;
    band.reserve(marks.size());
    for (auto& mark : marks) {
        // Goes from 1 to 0 over the mark's life: at 0.1 of 0.4 seconds, width and opacity are at
        // 0.75.
        float left = std::max(0.f, 1 - mark.age / seconds);
        band.push_back({mark.place, width / 2 * left, colour.faded(colour.a * left)});
    }
    Pen(canvas).line(band);
}
