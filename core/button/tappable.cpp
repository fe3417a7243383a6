/*
 * Takes a release for a tap only if the touch was not lost and the finger is still over this
 * object.
 */
#include "core/button/tappable.h"

#include "engine/collider.h"
#include "engine/touch.h"

void Tappable::released() {
    if (!isTouchLost() && isUnderFinger()) tapped();
}

bool Tappable::isUnderFinger() const {
    auto under = collidersAt(touchingFinger().position());
    return std::any_of(under.begin(), under.end(), [&](auto& collider) { return &collider->object() == &object(); });
}
