#include "core/hint_hand/hand_drag.h"

void HandDrag::enabled() {
    object().setLocalPosition(startPos);
    motion::stopAll(this);
    pass();
}

void HandDrag::pass() {
    if (isLocalmove)
        object().setLocalPosition(startPos);
    else
        setPosition(startPos);
    auto way = isLocalmove ? moveLocal(this, endPos, animationTime) : move(this, endPos, animationTime);
    way.after(animationDelay).then([this] { pass(); });
}

void HandDrag::showWay(Vec2 from, Vec2 to) {
    isLocalmove = false;
    startPos = from;
    endPos = to;
    show();
}
