#include "games/vehicles/car_line/road.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/line_drawing.h"
#include "engine/touch.h"
#include "games/vehicles/car_line/car_line.h"

namespace car_line {

// ---- One road

void DrawnRoad::addPoint(Vec2 newPoint) {
    if (!points.empty() && distance(newPoint, points.back()) < spacing) return;
    points.push_back(newPoint);
    show();
}

void DrawnRoad::show() {
    for (auto& drawing : object().allBelow<LineDrawing>()) drawing->points = points;
    if (points.size() > 1) get<Edge>()->points = points;
}

float DrawnRoad::length() const { return object().getBelow<LineDrawing>()->length(); }

void DrawnRoad::shorten(float by) {
    size_t gone = 0;
    for (; gone + 1 < points.size() && by > 0; gone++) by -= distance(points[gone], points[gone + 1]);
    if (gone + 2 > points.size()) return destroy();
    points.erase(points.begin(), points.begin() + static_cast<long>(gone));
    show();
}

void DrawnRoad::settle() {
    for (int end = 0; end < 2; end++) {
        joinEnd();
        std::ranges::reverse(points);
    }
    show();
}

/// Moves the first point to the ground, and the next ones along with it, less and less. The other end stays. If that is nearer,
/// the road leads away from there.
void DrawnRoad::joinEnd() {
    auto ground = groundNear(points.front());
    if (!ground || distance(points.back(), *ground) < distance(points.front(), *ground)) return;
    std::vector<float> way{0};
    for (size_t i = 1; i < points.size(); i++) way.push_back(way.back() + distance(points[i], points[i - 1]));
    Vec2 shift = *ground - points.front();
    float reach = std::min(way.back(), 1 + 2.5f * shift.length());
    for (size_t i = 0; i < points.size(); i++) {
        float share = std::max(0.f, 1 - way[i] / reach);
        points[i] += shift * (share * share * (3 - 2 * share));
    }
}

/// The nearest place on top of an island that an end can be joined to.
std::optional<Vec2> DrawnRoad::groundNear(Vec2 end) {
    constexpr float farthest = 1.2f;
    for (auto& collider : collidersInCircle(end, farthest)) {
        if (!collider->get<Ground>()) continue;
        Rect area = collider->bounds();
        Vec2 place{std::clamp(end.x, area.min.x, area.max.x), area.max.y};
        if (distance(place, end) < farthest) return place;
    }
    return std::nullopt;
}

// ---- The finger

void RoadPen::frame() {
    constexpr float room = 0.3f, shortest = 0.4f;  // around the finger, and a road
    isSpent = isPointerDown() && (isSpent || !CarLineGame::instance->canDraw || isPointerOverInterface());
    bool isDrawing = isPointerDown() && !isSpent && collidersInCircle(pointer().position(), room, {forbiddenLayer}).empty();
    if (!isDrawing) return endDraw();
    if (!currentLine) beginDraw();
    currentLine->addPoint(pointer().position());
    bool isLong = !pointer().hasStayed && distance(currentLine->points.front(), pointer().position()) > shortest;
    if (isLong && !std::exchange(isRoad, true)) CarLineGame::instance->roadBegun();
    forgetOldest();
}

/// Who scribbles for minutes loses the beginning of it, and the game stays quick. It is enough for twenty roads to the flag.
void RoadPen::forgetOldest() {
    constexpr float enough = 150;
    float length = 0;
    auto& roads = object().children();
    for (Object* road : roads) length += road->get<DrawnRoad>()->length();
    if (length > enough) roads.front()->get<DrawnRoad>()->shorten(length - enough);
}

void RoadPen::beginDraw() {
    play(drawingSound, {.loops = true});
    currentLine = copy(line, this);
    isRoad = false;
}

void RoadPen::endDraw() {
    hush(drawingSound);
    auto road = std::exchange(currentLine, nullptr);
    if (!road) return;
    isSpent = isRoad;
    isRoad ? road->settle() : road->destroy();
}

}  // namespace car_line
