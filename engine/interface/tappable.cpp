#include "engine/interface/tappable.h"

#include "engine/collider.h"
#include "engine/touch.h"

bool isUnderFinger(const Object& object) {
    auto under = collidersAt(touchingFinger().position());
    return std::any_of(under.begin(), under.end(), [&](auto& collider) { return &collider->object() == &object; });
}

bool isBehindInterface(const Object& object) { return object.wholeGroup() != "UI" && isPointerOverInterface(); }

void Tappable::released() {
    if (!isTouchLost() && isUnderFinger(object()) && !isBehindInterface(object())) tapped();
}
