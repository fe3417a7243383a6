#pragma once
#include "engine/camera.h"
#include "engine/motion.h"

/// Brings things close, one at a time.
class CameraZoom : public Manager {
public:
    MANAGER(CameraZoom, Manager, camera, offset)
    Ref<Camera> camera;
    float offset = 0;  ///< so much more is seen above and below

    /// All of it is seen, in the middle of the view.
    void focusOn(const Object& thing);
    Tween moveTo(Vec2 place);
    Tween fit(Vec2 size);

private:
    Tween moving, zooming;
};
