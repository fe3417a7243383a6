#include "core/game_frame/closing_circle.h"

#include "engine/camera.h"
#include "engine/canvas.h"
#include "engine/figure.h"
#include "engine/palette.h"

/// As far as its darkness reaches, beyond every view.
constexpr float farthest = 40;

/// So large that it begins outside of what is seen, wherever in it that it closes.
void ClosingCircle::surroundView() {
    Rect view = mainCamera()->view();
    if (!view.holds(position())) return;
    float reach = distance(position(), view.middle()) + view.size().length() / 2, radius = object().scale().x;
    if (radius < reach) object().setLocalScale(object().localScale() * (reach / radius));
}

/// Whose face is the nearest; none if the last of the circle would show nothing of it.
static Ref<Object> figureAt(Vec2 place) {
    float nearest = 1.5f;
    Ref<Object> found;
    for (auto& figure : findAll<Figure>()) {
        float away = distance(figure->faceArea().middle(), place);
        if (away < nearest && figure->isSeen()) nearest = away, found = figure;
    }
    return found;
}

/// A face, or the middle of what has none.
static Vec2 heartOf(const Object& who) {
    auto figure = who.getBelow<Figure>();
    return figure ? figure->faceArea().middle() : boundsOf(who).middle();
}

bool ClosingCircle::hasRoomFor(const Object& who) {
    constexpr Vec2 room{2.2f, 1.6f};
    Rect view = mainCamera()->view();
    return Rect{view.min + room, view.max - room}.holds(heartOf(who));
}

Tween ClosingCircle::close(float seconds) {
    show();  // only now it is where it belongs, if that is at an edge of the view
    if (inIt) setPosition(heartOf(*inIt));
    surroundView();
    openSize = object().localScale();
    if (!inIt) inIt = figureAt(position());
    return scaleTo(this, 0, seconds);
}

void ClosingCircle::lateFrame() {
    constexpr float haste = 0.2f;
    if (inIt) setPosition(mix(position(), heartOf(*inIt), haste));
}

Tween ClosingCircle::open(float seconds) {
    inIt = nullptr;
    return scaleTo(this, openSize, seconds).then([this] { hide(); });
}

Rect ClosingCircle::bounds() const { return Rect::around(position(), {2 * farthest, 2 * farthest}); }

void ClosingCircle::draw(Canvas& canvas) const {
    constexpr int corners = 72;
    constexpr float rimWidth = 0.045f, softEdge = 0.012f;  // shares of the radius
    const Colour dark = ::colour("plum-dark"), rims[] = {::colour("sun"), ::colour("coral"), ::colour("plum")};
    Vec2 middle = position();
    auto ring = [&](float inner, float outer, const Colour& in, const Colour& out) {
        for (int i = 0; i < corners; i++) {
            Vec2 a = turned({1, 0}, 360.f * i / corners), b = turned({1, 0}, 360.f * (i + 1) / corners);
            canvas.area({middle + a * inner, middle + b * inner, middle + b * outer, middle + a * outer}, {in, in, out, out});
        }
    };
    float radius = std::max(0.001f, std::abs(object().scale().x)), at = radius, soft = radius * softEdge;
    ring(at - soft, at, rims[0].faded(0), rims[0]);
    for (size_t i = 0; i < std::size(rims); i++) {
        float next = at + radius * rimWidth;
        ring(at, next - soft, rims[i], rims[i]);
        ring(next - soft, next, rims[i], i + 1 < std::size(rims) ? rims[i + 1] : dark);
        at = next;
    }
    ring(at, farthest, dark, dark);
}
