/*
 * Measures from where the finger came down; without a finger the way is zero, which clears both
 * flags.
 */
#include "core/unused/swipe.h"

#include "engine/touch.h"

void Swipe::frame() {
    if (!enableSwipe) return;
    Vec2 way = isPointerDown() ? pointer().screen - pointer().start : Vec2{};
    bool isSwiping = way.length() > swipeDistance && std::abs(way.x) > std::abs(way.y);
    swipeLeft = isSwiping && way.x < 0;
    swipeRight = isSwiping && way.x > 0;
}
