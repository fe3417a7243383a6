#pragma once
#include "engine/event.h"
#include "engine/object.h"

/// Tells a scene of swipes over three tenths of the screen, once for each press. Presses in the left and lower margins do not
/// count.
class SwipeListener : public Component {
public:
    COMPONENT(SwipeListener, Component, offsetX, offsetY, onPointerDown, onPointerUp, onSwipeLeft, onSwipeRight)
    float offsetX = 0, offsetY = 0;  ///< the margins, as shares of the screen
    Action onPointerDown, onPointerUp, onSwipeLeft, onSwipeRight;

    void frame() override;

private:
    void checkWay();
    bool hasSwiped = false;
};
