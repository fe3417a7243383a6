#pragma once
#include "engine/camera.h"
#include "engine/motion.h"

/// Lets the view grow or shrink to so many units from its middle to its upper edge.
inline Tween zoomTo(const Ref<Camera>& camera, float size, float seconds) {
    return motion::number(camera, camera->size, size, seconds, [camera](float now) { camera->size = now; });
}
