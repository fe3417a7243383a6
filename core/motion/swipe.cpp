#include "core/motion/swipe.h"

#include "engine/camera.h"
#include "engine/touch.h"

void Swipe::frame() {
    if (!enableSwipe) return;
    Vec2 way = isPointerDown() ? pointer().screen - pointer().start : Vec2{};
    bool isSwiping = way.length() > swipeDistance && std::abs(way.x) > std::abs(way.y);
    swipeLeft = isSwiping && way.x < 0;
    swipeRight = isSwiping && way.x > 0;
}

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
