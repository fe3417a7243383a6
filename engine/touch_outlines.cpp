#include "engine/touch_outlines.h"

#include "engine/camera.h"
#include "engine/canvas.h"
#include "engine/collider_shape.h"
#include "engine/log.h"
#include "engine/touch.h"

namespace {

bool answersTouch(const Object& object) {
    return std::ranges::any_of(object.allComponents(),
                               [](auto& one) { return one->typeInfo().handlers & handlesTouch && one->isOn(); });
}

void line(Canvas& canvas, Vec2 from, Vec2 to, float width, const Colour& colour) {
    Vec2 way = (to - from).direction() * (width / 2), side{-way.y, way.x};
    from = from - way;
    to = to + way;
    canvas.area({from - side, to - side, to + side, from + side}, colour);
}

/// The line around a convex part; a radius rounds it off.
std::vector<Vec2> around(const Piece& piece) {
    std::vector<Vec2> all;
    if (piece.radius > 0.02f) {
        constexpr int steps = 24;
        for (int i = 0; i < steps; i++) {
            Vec2 way = turned({1, 0}, 360.f * static_cast<float>(i) / steps), furthest{piece.points[0].x, piece.points[0].y};
            for (int one = 1; one < piece.count; one++)
                if (Vec2 point{piece.points[one].x, piece.points[one].y}; dot(point, way) > dot(furthest, way)) furthest = point;
            all.push_back(furthest + way * piece.radius);
        }
    } else
        for (int one = 0; one < piece.count; one++) all.push_back({piece.points[one].x, piece.points[one].y});
    return all;
}

}  // namespace

void TouchOutlines::toggle() {
    constexpr const char* name = "TouchOutlines";
    if (auto shown = findObject(name)) return shown->destroy();
    auto outlines = createObject(name)->add<TouchOutlines>();
    outlines->layer = Layer("UI");
    outlines->order = 1'000'000;
}

Rect TouchOutlines::bounds() const { return mainCamera() ? mainCamera()->view() : Rect{}; }

void TouchOutlines::draw(Canvas& canvas) const {
    colliders::visit(canvas.view(), [&](Collider& collider) {
        bool isBold = answersTouch(collider.object());
        for (auto& piece : ColliderShape::of(collider).pieces) {
            auto corners = around(piece);
            for (size_t i = 0; i < corners.size(); i++)
                line(canvas, corners[i], corners[(i + 1) % corners.size()], canvas.pixel() * (isBold ? 5 : 2),
                     isBold ? Colour{1, 0, 0.6f} : Colour{0, 0, 0});
        }
    });
}

void TouchOutlines::frame() {
    auto touched = isPointerPressed() ? touchableAt(pointer().position()) : nullptr;
    if (!touched) return;
    std::string kinds;
    for (auto& one : touched->allComponents()) kinds.append(" ").append(one->typeInfo().name);
    log(touched->path() + ":" + kinds);
}
