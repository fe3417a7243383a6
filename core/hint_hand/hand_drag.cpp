#include "core/hint_hand/hand_drag.h"

#include "engine/game.h"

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
    auto way = isLocalmove ? moveLocal(this, endPos, animationTime) : number(0, 1, animationTime, [this](float share) {
        setPosition(mix(startPos, goal ? goal->position() : endPos, share));
    });
    way.after(animationDelay).then([this] { pass(); });
}

void HandDrag::showWay(Ref<Object> thing, Ref<Object> to) {
    isLocalmove = false;
    startPos = thing->position();
    endPos = to->position();
    goal = to;
    if (auto carried = object().child("Carried")) {
        for (Object* former : carried->children()) former->destroy();
        copyLooks(thing, carried);
    }
    show();
}
