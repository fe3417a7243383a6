#include "engine/camera.h"

namespace {
float width = 1440;
}

float screenWidth() { return width; }
void setScreenWidth(float pixels) { width = pixels; }

Vec2 Camera::toWorld(Vec2 screen) const {
    Vec2 fromMiddle = (screen - Vec2{screenWidth() / 2, screenHeight / 2}) * (2 * size / screenHeight);
    return position() + turned(fromMiddle, object().turn());
}

Vec2 Camera::toScreen(Vec2 world) const {
    return Vec2{screenWidth() / 2, screenHeight / 2} + turned(world - position(), -object().turn()) * (screenHeight / (2 * size));
}

Rect Camera::view() const { return Rect::around(position(), Vec2{screenWidth() / screenHeight, 1} * (2 * size)); }

/// That of the active scene, else any.
Ref<Camera> mainCamera() {
    Ref<Camera> best;
    for (auto& camera : findAll<Camera>())
        if (!best || camera->object().scene().name == activeScene()) best = camera;
    return best;
}
