#include "core/motion/swipe.h"

#include "engine/camera.h"
#include "engine/touch.h"

void SwipeListener::frame() {
    if (isPointerPressed()) {
        hasSwiped = false;
        onPointerDown();
    }
    if (isPointerDown() && !hasSwiped) checkWay();
    if (isPointerReleased()) onPointerUp();
}

void SwipeListener::checkWay() {
    Vec2 start = pointer().start, now = pointer().screen;
    if (start.x <= offsetX * screenWidth() || start.y <= offsetY * screenHeight) return;
    float way = (now.x - start.x) / screenWidth();
    if (std::abs(way) <= 0.3f) return;
    hasSwiped = true;
    way < 0 ? onSwipeLeft() : onSwipeRight();
}
