/*
 * Passes over quick taps whenever a blocker that covers the camera's view, less a rim of 0.3, is
 * enabled or disabled.
 */
#include "engine/interface/blocker.h"

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"

void Blocker::enabled() {
    auto camera = mainCamera();
    auto collider = get<Collider>();
    if (!camera || !collider) return;
    constexpr float rim = 0.3f;
    Rect own = collider->bounds(), view = camera->view().shrunk(rim);
    if (own.holds(view.min) && own.holds(view.max)) passOverQuickTaps();
}
