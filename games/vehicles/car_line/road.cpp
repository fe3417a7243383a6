#include "games/vehicles/car_line/road.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/line_drawing.h"
#include "engine/touch.h"
#include "games/vehicles/car_line/car_line.h"

namespace car_line {

// ---- One road

void DrawnRoad::addPoint(Vec2 newPoint) {
    if (!points.empty() && distance(newPoint, getLastPoint()) < pointsMinDistance) return;
    points.push_back(newPoint);
    show();
}

void DrawnRoad::show() {
    for (auto& drawing : object().allBelow<LineDrawing>()) drawing->points = points;
    if (points.size() > 1) get<Edge>()->points = points;
}

void DrawnRoad::settle() {
    straighten();
    for (int end = 0; end < 2; end++) {
        joinEnd();
        std::ranges::reverse(points);
    }
    straighten();
    for (int pass = 0; pass < 4; pass++) tighten();
    show();
    framesToSettle = 120;  // what is still steep then, such as a post, stays so
}

void DrawnRoad::frame() {
    if (framesToSettle == 0) return;
    for (size_t pass = 0; pass < points.size() / 2 && isSteep(); pass++) tighten();
    show();
    framesToSettle = isSteep() ? framesToSettle - 1 : 0;
}

void DrawnRoad::finish() {
    while (framesToSettle > 0) frame();
}

/// Somewhere it goes up or down more than a car can climb, or back to where it came from.
bool DrawnRoad::isSteep() const {
    constexpr float steepest = 0.9f;
    float way = points.back().x < points.front().x ? -1 : 1;
    for (size_t i = 1; i < points.size(); i++) {
        Vec2 step = points[i] - points[i - 1];
        if (std::abs(step.y) > steepest * step.x * way + 0.01f) return true;
    }
    return false;
}

void DrawnRoad::tighten() {
    for (size_t i = 1; i + 1 < points.size(); i++) points[i] = points[i] / 2 + (points[i - 1] + points[i + 1]) / 4;
}

/// Of a scribble, the way from its left end to its right end stays, in no more points than a road needs.
void DrawnRoad::straighten() {
    constexpr size_t enough = 150;
    auto [left, right] = std::ranges::minmax_element(points, {}, &Vec2::x);
    if (right < left) std::swap(left, right);
    std::vector<Vec2> way;
    for (size_t length = right - left, steps = std::min(length, enough), i = 0; i <= steps; i++)
        way.push_back(left[i * length / steps]);
    points = way;
}

/// Moves the first point to the ground, and the next ones along with it, less and less. The other end stays.
void DrawnRoad::joinEnd() {
    auto ground = groundNear(points.front());
    if (!ground) return;
    if (ground->road) return takeIn(ground->road);
    std::vector<float> way{0};
    for (size_t i = 1; i < points.size(); i++) way.push_back(way.back() + distance(points[i], points[i - 1]));
    Vec2 shift = ground->place - points.front();
    float reach = std::min(way.back(), 1 + 2.5f * shift.length());
    for (size_t i = 0; i < points.size(); i++) {
        float share = std::max(0.f, 1 - way[i] / reach);
        points[i] += shift * (share * share * (3 - 2 * share));
    }
}

/// Two roads that meet are one from now on, and tighten as a whole.
void DrawnRoad::takeIn(Ref<DrawnRoad> road) {
    auto whole = road->points;
    if (distance(whole.front(), points.front()) < distance(whole.back(), points.front())) std::ranges::reverse(whole);
    whole.insert(whole.end(), points.begin(), points.end());
    points = whole;
    road->object().destroy();
}

/// What an end can be joined to, straight ahead, below or above it: far up or down, but not far to the side.
std::optional<DrawnRoad::Neighbour> DrawnRoad::groundNear(Vec2 end) const {
    constexpr Vec2 farthest{1.8f, 5};
    bool isLeft = end.x < points.back().x;
    std::optional<Neighbour> nearest;
    float least = 1;
    auto offer = [&](Vec2 place, Ref<DrawnRoad> road = nullptr) {
        Vec2 way = place - end;
        float length = Vec2{way.x / farthest.x, way.y / farthest.y}.length();
        bool isBehind = isLeft ? way.x > 0.3f : way.x < -0.3f;
        if (isBehind || length > least) return;
        least = length;
        nearest = Neighbour{place, road};
    };
    for (auto& collider : collidersInBox(end, farthest * 2)) {
        if (auto road = collider->get<DrawnRoad>(); road && road != this && !road->object().isLeaving())
            for (Vec2 point : road->points) offer(point, road);
        if (collider->get<Ground>()) {
            Rect area = collider->bounds();
            offer({std::clamp(end.x, area.min.x, area.max.x), area.max.y});
        }
    }
    return nearest;
}

// ---- The finger

void RoadPen::frame() {
    if (CarLineGame::instance->stopLineDraw) return;
    bool canDraw = isPointerDown() && !IsPointerOverUI::isPointerOverUIElement() &&
                   collidersInCircle(pointer().position(), 1.5f * lineWidth, {cantDrawOverLayer}).empty();
    if (!canDraw) return endDraw();
    if (!currentLine) beginDraw();
    currentLine->addPoint(pointer().position());
}

void RoadPen::beginDraw() {
    play(lineDrawSound, {.loops = true});
    CarLineGame::instance->roadBegun();
    currentLine = copy(line, this);
}

void RoadPen::endDraw() {
    hush(lineDrawSound);
    auto road = std::exchange(currentLine, nullptr);
    if (!road) return;
    if (road->points.size() < 2) return road->destroy();
    road->settle();
}

void RoadPen::finish() {
    endDraw();
    for (auto& road : object().allBelow<DrawnRoad>()) road->finish();
}

}  // namespace car_line
