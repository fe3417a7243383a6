#pragma once
#include <optional>

#include "engine/camera.h"

namespace musical_tap {

/// Shows the whole place once, and then lets the finger push the view from side to side.
class ScrollCam : public Component {
public:
    COMPONENT(ScrollCam, Component, scrollXextendValue, zoomCamera)
    float scrollXextendValue = 0;  ///< half the width of the place; from the start on, how far the view moves to each side
    Ref<Camera> zoomCamera;
    std::optional<float> offsetToCamera;  ///< the place in the world that the finger pushes
    bool canScroll = false;

    void started() override;
    void frame() override;

private:
    Routine ScrollBg();
};

}  // namespace musical_tap
