/*
 * Turns places on the screen into places in the world and back, and decides which cameras draw and
 * in what order. Cameras enter a shared list when they are made and leave it when they are
 * destroyed; `mainCamera` and `allCameras` both work on that list. Conversions go through
 * `screenArea`, in units where the screen is 1080 high.
 */
#include "engine/camera.h"

#include <sstream>

#include "engine/until_closed.h"

namespace {

UntilClosed<float> widthNow(1440);
std::vector<Camera*> cameras;

}  // namespace

float screenWidth() { return widthNow; }
void setScreenWidth(float pixels) { widthNow = pixels; }

void FieldType<Viewport>::read(const FieldReader& from, Viewport& to) {
    std::istringstream numbers(from.text());
    if (!(numbers >> to.x >> to.y >> to.width >> to.height) || to.width <= 0 || to.height <= 0)
        from.complain("\"" + from.text() + "\" should be x, y, width and height as shares of the screen");
}

// A texture is treated as a screen of its own, scaled to 1080 high: 512 by 256 becomes 2160 by
// 1080, and the viewport plays no part.
Rect Camera::screenArea() const {
    if (target) return Rect{{0, 0}, Vec2{float(target.width()), float(target.height())} * (screenHeight / target.height())};
    return {Vec2{viewport.x * widthNow, viewport.y * screenHeight},
            Vec2{(viewport.x + viewport.width) * widthNow, (viewport.y + viewport.height) * screenHeight}};
}

Vec2 Camera::toWorld(Vec2 screen) const {
    // One scale serves both directions: with a reach of 5 and the full height, a pixel is 10 /
    // 1080 units.
    Rect area = screenArea();
    return position() + turned((screen - area.middle()) * (2 * reach() / area.size().y), object().turn());
}

Vec2 Camera::toScreen(Vec2 world) const {
    Rect area = screenArea();
    return area.middle() + turned(world - position(), -object().turn()) * (area.size().y / (2 * reach()));
}

Rect Camera::view() const {
    Rect area = screenArea();
    // The upright box around all four corners, so a turned camera reports more than it shows.
    Rect seen{toWorld(area.min), toWorld(area.min)};
    for (Vec2 corner : {area.max, Vec2{area.min.x, area.max.y}, Vec2{area.max.x, area.min.y}})
        seen = seen.with({toWorld(corner), toWorld(corner)});
    return seen;
}

Camera::Camera() { cameras.push_back(this); }
Camera::~Camera() { std::erase(cameras, this); }

bool Camera::isDrawing() const {
    return isWorking() && takesPart(object()) && (!groups.empty() || viewport != Viewport{} || target || mainCamera() == this);
}

/// That of the active scene, else any. One for the whole screen comes first.
Ref<Camera> mainCamera() {
    Camera* best = nullptr;
    // Compared from left to right, so an earlier entry outweighs all later ones; on a tie the
    // camera that stands first in the list stays.
    auto rank = [](const Camera& one) {
        return std::tuple(!one.target, one.object().scene().name == activeScene(), one.groups.empty(),
                          one.viewport == Viewport{});
    };
    for (Camera* one : cameras)
        if (one->isWorking() && takesPart(one->object()) && (!best || rank(*one) > rank(*best))) best = one;
    return best;
}

const std::vector<Camera*>& allCameras() {
    // Checked at each call because `order` can change at any time; cameras of equal order keep
    // their places.
    if (!std::is_sorted(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->order < b->order; }))
        std::stable_sort(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->order < b->order; });
    return cameras;
}
