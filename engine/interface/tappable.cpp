/*
 * A lift becomes a tap if the touch was not lost and still belongs to the object.
 */
#include "engine/interface/tappable.h"

#include "engine/collider.h"
#include "engine/touch.h"

bool isUnderFinger(const Object& object) {
    if (object.wholeGroup() != "UI" && isPointerOverInterface()) return false;
    auto isUnder = [&](const Finger& finger) {
        return std::ranges::any_of(collidersAt(finger.position()), [&](auto& one) { return &one->object() == &object; }) ||
               touchableAt(finger.position()) == &object;
    };
    Finger finger = touchingFinger();
    if (isUnder(finger)) return true;
    // A finger that has stayed is also judged by where it came down; only this copy is changed.
    finger.screen = finger.start;
    return finger.hasStayed && isUnder(finger);
}

void Tappable::released() {
    if (!isTouchLost() && isUnderFinger(object())) tapped();
}
