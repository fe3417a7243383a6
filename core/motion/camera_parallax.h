#pragma once
#include "engine/object.h"

/// Endless scenery behind a moving camera. Its picture and all that stands on it come again on both sides; it goes along by a
/// share of the way, and jumps on by its own width when it is left behind.
class CameraParallax : public Component {
public:
    COMPONENT(CameraParallax, Component, cam, parallaxEffect)
    Ref<Object> cam;
    float parallaxEffect = 0.5f;

    void started() override;
    void frame() override;

private:
    float startX = 0, length = 0;
};
