#include "engine/interface/tappable.h"

#include "engine/collider.h"
#include "engine/touch.h"

bool isUnderFinger(const Object& object) {
    if (object.wholeGroup() != "UI" && isPointerOverInterface()) return false;
    auto under = collidersAt(touchingFinger().position());
    return std::any_of(under.begin(), under.end(), [&](auto& collider) { return &collider->object() == &object; });
}

void Tappable::released() {
    if (!isTouchLost() && isUnderFinger(object())) tapped();
}
