/*
 * Follows the hen's x at its own height while she is held.
 */
#include "core/motion/follow_hen.h"

void FollowHen::frame() {
    if (!hen->isClick) return;
    Vec2 goal{hen->position().x, position().y}, size = object().localScale();
    bool looksRight = goal.x > position().x;
    // std::abs drops the sign left by the last frame, so the facing depends on the goal and `flip`
    // alone.
    object().setLocalScale({std::abs(size.x) * (looksRight != flip ? 1.f : -1.f), size.y});
    setPosition(towards(position(), goal, speed * frameSeconds()));
}

void FollowHen::jumpAhead(int direction) { get<Body>()->speed = {jumpForceX * float(direction), jumpForceY}; }
