/*
 * Moves and zooms the camera with two tweens of one second that run side by side. A new one stops
 * its predecessor, so two never pull at the same value.
 */
#include "core/unused/camera_zoom.h"

#include "engine/visual.h"

void CameraZoom::focusOn(const Object& thing) {
    Rect seen = boundsOf(thing);
    moveTo(seen.middle());
    fit(seen.size());
}

Tween CameraZoom::moveTo(Vec2 place) {
    moving.stop();
    return moving = move(camera, place, 1);
}

Tween CameraZoom::fit(Vec2 size) {
    zooming.stop();
    float shape = screenWidth() / screenHeight;
    // The camera's size is half the height it sees, so width is first turned into height: 8 by 2
    // on a screen twice as wide as high needs max(4, 2) / 2 = 2, plus the offset.
    return zooming =
               number(camera->size, offset + std::max(size.x / shape, size.y) / 2, 1, [this](float to) { camera->size = to; });
}
