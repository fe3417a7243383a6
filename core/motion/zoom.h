#pragma once
#include <algorithm>

#include "engine/camera.h"
#include "engine/motion.h"

/// Lets the view grow or shrink to so many units from its middle to its upper edge.
inline Tween zoomTo(const Ref<Camera>& camera, float size, float seconds) {
    return motion::number(camera, camera->size, size, seconds, [camera](float now) { camera->size = now; });
}

/// So large a view must be to show that much on each side of its middle, on any screen.
inline float sizeToShow(const Ref<Camera>& camera, Vec2 half) {
    Vec2 view = camera->view().size();
    return std::max(half.y, half.x * view.y / view.x);
}
