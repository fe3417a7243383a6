#pragma once
#include "engine/event.h"
#include "engine/object.h"

/// For code that asks each frame whether the finger is swiping to a side. It stays true until the finger lifts.
class Swipe : public Component {
public:
    COMPONENT(Swipe, Component, swipeDistance, enableSwipe)
    float swipeDistance = 150;  ///< more pixels than this
    bool enableSwipe = false;
    bool swipeLeft = false, swipeRight = false;

    void frame() override;
};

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
