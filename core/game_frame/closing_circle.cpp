#include "core/game_frame/closing_circle.h"

#include <array>

#include "engine/camera.h"
#include "engine/canvas.h"
#include "engine/palette.h"

namespace {
constexpr int corners = 72;
constexpr float rimWidth = 0.045f, softEdge = 0.012f;  // shares of the radius
}  // namespace

void ClosingCircle::created() {
    if (!rims.empty()) return;
    dark = ::colour("plum-dark");
    rims = {::colour("sun"), ::colour("coral"), ::colour("plum")};
}

void surroundView(const Ref<Object>& circle) {
    Rect view = mainCamera()->view();
    if (!view.holds(circle->position())) return;
    float reach = distance(circle->position(), view.middle()) + view.size().length() / 2, radius = circle->scale().x;
    if (radius < reach) circle->setLocalScale(circle->localScale() * (reach / radius));
}

Tween ClosingCircle::close(float seconds) {
    show();
    surroundView(this);
    openSize = object().localScale();
    return scaleTo(this, 0, seconds);
}

Tween ClosingCircle::open(float seconds) {
    return scaleTo(this, openSize, seconds).then([this] { hide(); });
}

Rect ClosingCircle::bounds() const { return Rect::around(position(), {100, 100}); }

void ClosingCircle::draw(Canvas& canvas) const {
    const Affine& place = object().world();
    float radius = std::max(0.001f, std::abs(object().scale().x));
    auto ring = [&](float inner, float outer, const Colour& in, const Colour& out) {
        for (int i = 0; i < corners; i++) {
            Vec2 a = turned({1, 0}, 360.f * i / corners), b = turned({1, 0}, 360.f * (i + 1) / corners);
            canvas.area({Vec2{place.tx, place.ty} + a * inner, Vec2{place.tx, place.ty} + b * inner,
                         Vec2{place.tx, place.ty} + b * outer, Vec2{place.tx, place.ty} + a * outer},
                        {in, in, out, out});
        }
    };
    float at = radius, soft = radius * softEdge;
    ring(at - soft, at, rims[0].faded(0), rims[0]);
    for (size_t i = 0; i < rims.size(); i++) {
        float next = at + radius * rimWidth;
        ring(at, next - soft, rims[i], rims[i]);
        ring(next - soft, next, rims[i], i + 1 < rims.size() ? rims[i + 1] : dark);
        at = next;
    }
    ring(at, 40, dark, dark);
}
