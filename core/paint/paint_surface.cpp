#include "core/paint/paint_surface.h"

#include <algorithm>
#include <array>

#include "core/button/pull_out.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/finger_holds.h"
#include "engine/interface/tappable.h"

namespace {

constexpr float pixelsPerUnit = 100;
constexpr float neonCore = 0.34f;  ///< a share of the brush

bool isOverInterface(const Finger& finger) { return !collidersAt(finger.position(), {.group = "UI"}).empty(); }

uint8_t toByte(float value) { return static_cast<uint8_t>(std::clamp(value + 0.5f, 0.f, 255.f)); }

/// A share of one pixel over another, so that a hardly visible colour does not tint the other.
Pixel mix(Pixel from, Pixel to, float share) {
    float left = from.a * (1 - share), come = to.a * share, alpha = left + come;
    if (alpha <= 0) return {to.r, to.g, to.b, 0};
    auto channel = [&](uint8_t a, uint8_t b) { return toByte((a * left + b * come) / alpha); };
    return {channel(from.r, to.r), channel(from.g, to.g), channel(from.b, to.b), toByte(alpha)};
}

/// How bright a neon line is beside its middle.
float shineAt(float share) {
    float shine = std::clamp((1 - share) / (1 - neonCore), 0.f, 1.f);
    return shine * shine;
}

/// What glowed there takes the new line's colour, but stays white where it was white.
void recolour(Pixel& there, Pixel pen, float by) {
    constexpr float palestPen = 128;
    float white = std::max(0.f, (std::min({there.r, there.g, there.b}) - palestPen) / (255 - palestPen));
    auto channel = [&](uint8_t from, uint8_t to) { return toByte(::mix(float(from), ::mix(float(to), 255.f, white), by)); };
    there = {channel(there.r, pen.r), channel(there.g, pen.g), channel(there.b, pen.b), there.a};
}

}  // namespace

// ---- The picture

void PaintSurface::created() {
    auto sprite = get<Sprite>();
    if (sheet != Vec2{}) {
        box = Rect::around({}, sheet);
        seenTexture = Texture(static_cast<int>(sheet.x * pixelsPerUnit), static_cast<int>(sheet.y * pixelsPerUnit));
    } else {
        box = sprite->picture.box();
        seenTexture = sprite->picture.texture();
        original = seenTexture.copy();
        if (startsEmpty) seenTexture = Texture(original.width(), original.height());
    }
    sprite->picture = Picture::from(seenTexture, box);
}

void PaintSurface::setPixels(const Texture& kept) {
    bool fits = kept.width() == seenTexture.width() && kept.height() == seenTexture.height();
    std::ranges::copy((fits ? kept : kept.scaled(seenTexture.width(), seenTexture.height())).pixels(),
                      seenTexture.paint().begin());
    seenTexture.changed();
}

void PaintSurface::restore() { original && !startsEmpty ? setPixels(original) : resetBoard(); }

void PaintSurface::resetBoard() {
    for (Pixel& pixel : seenTexture.paint()) pixel.a = 0;
    seenTexture.changed();
}

Vec2 PaintSurface::inPixels(Vec2 place) const {
    return (object().world().inverse()(place) - box.min) *
           Vec2{seenTexture.width() / box.size().x, seenTexture.height() / box.size().y};
}

Vec2 PaintSurface::barestPlace() const {
    return barestPlace([&](int x, int y) {
        Pixel now = seenTexture.at(x, y);
        if (brushKind == BrushKind::eraser) return now.a > 0;
        if (!original) return now.a == 0;
        return original.at(x, y).a > 0 && (startsEmpty ? now.a == 0 : now == original.at(x, y));
    });
}

/// A look at some pixels of each part is enough: the place with the most of them around it.
Vec2 PaintSurface::barestPlace(const std::function<bool(int x, int y)>& isLeft) const {
    constexpr int columns = 30, rows = 20, around = 2;
    std::array<std::array<int, columns>, rows> left{};
    Vec2 step{static_cast<float>(seenTexture.width()) / columns, static_cast<float>(seenTexture.height()) / rows};
    auto pixel = [&](int column, int row) {
        return step * (Vec2{static_cast<float>(column), static_cast<float>(row)} + Vec2{0.5f, 0.5f});
    };
    for (int row = 0; row < rows; row++)
        for (int column = 0; column < columns; column++) {
            Vec2 at = pixel(column, row);
            left[row][column] = isLeft(static_cast<int>(at.x), static_cast<int>(at.y));
        }
    int most = 0;
    Vec2 barest = pixel(columns / 2, rows / 2);
    for (int row = 0; row < rows; row++)
        for (int column = 0; column < columns; column++) {
            int count = 0;
            for (int y = std::max(0, row - around); y <= std::min(rows - 1, row + around); y++)
                for (int x = std::max(0, column - around); x <= std::min(columns - 1, column + around); x++) count += left[y][x];
            int beside = std::abs(2 * column + 1 - columns) + std::abs(2 * row + 1 - rows);  // in the middle, if all is bare
            int worth = 100 * count - beside;
            if (!left[row][column] || worth <= most) continue;
            most = worth;
            barest = pixel(column, row);
        }
    return object().world()(box.min + barest * Vec2{box.size().x / seenTexture.width(), box.size().y / seenTexture.height()});
}

// ---- The fingers

void PaintSurface::frame() {
    for (auto& finger : fingers()) {
        Stroke& stroke = strokeOf(finger);
        if (!stroke.isOurs || (stroke.isAtTools && !comesOver(finger))) continue;
        if (std::exchange(stroke.isAtTools, false) || finger.isNew) onPress();
        if (!paints(finger))
            stroke.at.reset();
        else
            isOverInterface(finger) ? passInterface(stroke, finger) : follow(stroke, finger);
    }
    bool hasEnded = false;
    std::erase_if(strokes, [&](auto& stroke) {
        bool isDown = std::ranges::any_of(fingers(), [&](auto& one) { return one.id == stroke.finger && !one.isGone; });
        hasEnded |= !isDown && stroke.hasPainted;
        return !isDown;
    });
    if (hasEnded) onStrokeEnd();
    if (playing && std::ranges::none_of(strokes, &Stroke::hasPainted)) hush(std::exchange(playing, {}));
}

void PaintSurface::disabled() {
    strokes.clear();
    if (playing) hush(std::exchange(playing, {}));
}

void PaintSurface::ignoreFingers() {
    strokes.clear();
    for (auto& finger : fingers()) strokes.push_back({.finger = finger.id, .isOurs = false});
}

PaintSurface::Stroke& PaintSurface::strokeOf(const Finger& finger) {
    auto known = std::ranges::find(strokes, finger.id, &Stroke::finger);
    if (known != strokes.end() && !finger.isNew) return *known;
    Stroke begun{.finger = finger.id, .isAtTools = finger.isNew && isOverInterface(finger), .heard = finger.start};
    if (known != strokes.end()) return *known = begun;
    return strokes.emplace_back(begun);
}

/// Whoever wipes in from the side or dips a finger into a paint and goes on paints, too. A tap that slides off a button does not,
/// nor does who brings something.
bool PaintSurface::comesOver(const Finger& finger) const {
    bool isPointer = finger.id == pointer().id;  // a wrist that slides along below another finger is none
    if (!isPointer || finger.hasStayed || finger.isGone || isOverInterface(finger)) return false;
    auto held = draggedBy(finger);
    if (held && !isBrush(*held)) return false;
    auto collider = get<Collider>();
    Vec2 place = brushAt(finger);
    return collider && collider->isWorking() && collider->holds(place) && canBegin(place);
}

bool PaintSurface::isBrush(Object& held) const { return held.get<Tappable>() && !held.get<PullOut>(); }

/// What leaves the surface between two frames is painted up to its edge, and so is what comes in.
void PaintSurface::follow(Stroke& stroke, const Finger& finger) {
    auto collider = get<Collider>();
    if (!collider || !collider->isWorking()) {
        stroke.at.reset();
        return;
    }
    Vec2 place = brushAt(finger), at = inPixels(place);
    if (!stroke.hasPainted && !canBegin(place)) {
        stroke.isOurs = false;
        return;
    }
    constexpr uint64_t handLiesDown = 20;  // frames
    if (frameCount() - stroke.since < handLiesDown || !isResting(finger)) takeFromWrist(finger);
    bool isFirst = !stroke.at;
    if (isFirst) {
        stroke.painted.reset();
        stroke.isHere = false;
        stroke.end = at;
        if (ignoresTaps) stroke.at = at;
    }
    if (ignoresTaps && !stroke.hasPainted && finger.screen == finger.start) return;
    Vec2 before = stroke.at.value_or(at);
    bool wasNear = std::exchange(stroke.wasHere, stroke.isHere);
    stroke.isHere = collider->holds(place);
    stroke.at = at;
    // A line goes from middle to middle of the finger's steps, and bends towards its places: so it is round, however fast the
    // finger. The last half comes when it rests or lifts.
    Vec2 to = finger.isGone || at == before ? at : mix(before, at, 0.5f);
    if (stroke.isHere || stroke.wasHere || wasNear) {
        if (!isFirst && stroke.painted && stroke.end == to) return;
        drawOn(stroke, before, to);
        tellOfMove(stroke, finger);
    } else {
        stroke.painted.reset();
    }
    stroke.end = to;
}

/// Its line ends below the tools, and comes out there again: else a quick finger would leave a bare rim beside them.
void PaintSurface::passInterface(Stroke& stroke, const Finger& finger) {
    auto collider = get<Collider>();
    if (!stroke.hasPainted || !stroke.at || !collider || !collider->isWorking()) return stroke.at.reset();
    Vec2 at = inPixels(brushAt(finger));
    if (std::exchange(stroke.isHere, false)) drawOn(stroke, *stroke.at, at);
    stroke.wasHere = false;
    stroke.painted.reset();
    stroke.at = stroke.end = at;
}

/// Of several surfaces that keep their strokes, the one in front.
bool PaintSurface::canBegin(Vec2 place) const {
    if (!keepsStrokes) return true;
    for (auto& one : collidersAt(place))
        if (auto surface = one->get<PaintSurface>(); surface && surface->keepsStrokes) return surface == this;
    return true;
}

void PaintSurface::drawOn(Stroke& stroke, Vec2 bend, Vec2 to) {
    constexpr float precision = 1;  // pixels
    Vec2 from = stroke.end, curve = from - bend * 2 + to;
    int pieces = std::max(1, static_cast<int>(std::ceil(std::sqrt(curve.length() / (4 * precision)))));
    Vec2 last = from;
    for (int i = 1; i <= pieces; i++) {
        float share = static_cast<float>(i) / static_cast<float>(pieces);
        Vec2 next = mix(mix(from, bend, share), mix(bend, to, share), share);
        Step step{last, next};
        paint(step, stroke.painted);
        stroke.painted = step;
        last = next;
    }
    stroke.hasPainted = true;
}

void PaintSurface::tellOfMove(Stroke& stroke, const Finger& finger) {
    constexpr float stillness = 0.2f;  // pixels of the screen
    Vec2 way = finger.screen - stroke.heard;
    if (std::abs(way.x) <= stillness && std::abs(way.y) <= stillness) return;
    stroke.heard = finger.screen;
    onMove(brushAt(finger));
    auto& sound = brushKind == BrushKind::eraser ? eraserSound : brushSound;
    if (!sound) return;
    playing = sound;
    play(sound);
}

// ---- The brush

float PaintSurface::Step::distance(Vec2 place) const {
    Vec2 way = to - from;
    float length = way.squaredLength();
    float share = length > 0 ? std::clamp(dot(place - from, way) / length, 0.f, 1.f) : 0;
    return ::distance(place, from + way * share);
}

/// The rim is soft by one pixel. There the step before has left its share already, and only what is new is added: else a slow
/// finger would fill the rim up and leave a jagged line.
void PaintSurface::paint(const Step& step, const std::optional<Step>& before) {
    float radius = static_cast<float>(eraserSize), reach = radius + 1;
    int width = seenTexture.width(), height = seenTexture.height();
    auto column = [&](float x) { return std::clamp(static_cast<int>(std::floor(x)), 0, width); };
    auto row = [&](float y) { return std::clamp(static_cast<int>(std::floor(y)), 0, height); };
    auto cover = [&](float distance) { return std::clamp(reach - distance, 0.f, 1.f); };
    int low = row(std::min(step.from.y, step.to.y) - reach), high = row(std::max(step.from.y, step.to.y) + reach + 1);

    pen = Pixel::of(penColour());
    hasPainted = true;
    auto pixels = seenTexture.paint();
    Vec2 way = step.to - step.from;
    int left = width, right = 0;
    for (int y = low; y < high; y++) {
        // Of a long way, only the part near this row can reach it.
        auto nearest = [&](float at) { return way.y == 0 ? 0 : std::clamp((at - step.from.y) / way.y, 0.f, 1.f); };
        float one = step.from.x + way.x * nearest(y - reach), other = step.from.x + way.x * nearest(y + reach);
        if (way.y == 0) other = step.to.x;
        int first = column(std::min(one, other) - reach), end = column(std::max(one, other) + reach + 1);
        left = std::min(left, first);
        right = std::max(right, end);
        for (int x = first; x < end; x++) {
            Vec2 place{static_cast<float>(x), static_cast<float>(y)};
            float distance = step.distance(place);
            if (distance >= reach) continue;
            Pixel& pixel = pixels[size_t(y) * width + x];
            Pixel was = pixel;
            if (brushKind == BrushKind::glowDraw) {
                float now = shineAt(distance / reach),
                      earlier = was.a > 0 && before ? shineAt(before->distance(place) / reach) : 0;
                if (was.a > 0 && now > earlier) recolour(pixel, pen, (now - earlier) / (1 - earlier));
                glow(pixel, distance / reach);
            } else {
                float share = cover(distance);
                bool canBeThere = before && (share < 1 || thickness < 1);
                float there = canBeThere ? cover(before->distance(place)) : 0;
                if (share <= there) continue;
                Pixel to = paintedOver(was, x, y);
                pixel = share == 1 && there == 0 ? to : mix(was, to, (share - there) / (1 - thickness * there));
            }
            covered += was.a == 0 && pixel.a > 0;
            cleared += was.a > 0 && pixel.a == 0;
        }
    }
    seenTexture.changed(left, low, right - left, high - low);
}

Colour PaintSurface::penColour() const { return PaintSurface::takenColour; }

Pixel PaintSurface::paintedOver(Pixel there, int x, int y) const {
    auto laid = [&](Pixel paint) {
        if (keepsShape) paint.a = startsEmpty ? original.at(x, y).a : there.a;
        return paint;
    };
    switch (brushKind) {
        case BrushKind::colourImage:
            return laid(pen);
        case BrushKind::stickerImage:
            return pattern ? laid(pattern.pixels()[size_t(y % pattern.height()) * pattern.width() + x % pattern.width()]) : there;
        case BrushKind::eraser:
            return keepsShape && !startsEmpty ? original.at(x, y) : Pixel{there.r, there.g, there.b, 0};
        default:
            return there;
    }
}

/// White in the middle, then the colour, which fades. Where lines meet, the brighter light stays, so a slow finger leaves no more
/// than a fast one.
void PaintSurface::glow(Pixel& pixel, float share) const {
    constexpr float core = 0.1f;
    float white = std::clamp((neonCore - share) / (neonCore - core), 0.f, 1.f);
    auto channel = [&](uint8_t colour) { return toByte(::mix(colour, 255.f, white)); };
    Pixel made{channel(pen.r), channel(pen.g), channel(pen.b), toByte(255 * shineAt(share))};
    if (made.a == 0) return;
    int alpha = std::max(made.a, pixel.a);
    auto lighter = [&](uint8_t one, uint8_t other) {
        return static_cast<uint8_t>((std::max(one * made.a, other * pixel.a) + alpha / 2) / alpha);
    };
    pixel = {lighter(made.r, pixel.r), lighter(made.g, pixel.g), lighter(made.b, pixel.b), static_cast<uint8_t>(alpha)};
}

Texture tileOf(const Picture& picture, int side) {
    Texture whole = picture.texture(), inner(whole.width() - 2, whole.height() - 2);
    for (int y = 0; y < inner.height(); y++)
        std::copy_n(whole.pixels().begin() + (y + 1) * whole.width() + 1, inner.width(),
                    inner.paint().begin() + y * inner.width());
    return inner.scaled(side, side);
}
