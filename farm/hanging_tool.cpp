#include "farm/hanging_tool.h"

#include "engine/collider.h"
#include "engine/touch.h"
#include "world/finger_takes.h"
#include "world/world.h"

namespace farm {

std::string HangingTool::mistakeInScene() const { return object().getAbove<Rope>() ? "" : "it hangs on no rope"; }

void HangingTool::pressed() {
    // Its touch area is wider than it looks: a small thing that is seen there could never be taken.
    Vec2 finger = touchingFinger().position();
    if (!boundsOf(object()).holds(finger))
        for (auto& one : collidersAt(finger))
            if (auto thing = one->get<Movable>(); thing && !thing->get<Creature>() && boundsOf(one->object()).holds(finger))
                return pressInstead(thing);
    isHeld = true;
    object().getAbove<Rope>()->pulled = &object();
    World::soundFrom(taken, position());
}

void HangingTool::dragged() {
    if (!isHeld) return;
    auto collider = get<Collider>();
    setPosition(touchingFinger().position() + position() - collider->bounds().middle());
    float wriggling = isAtWork ? 0.4f : 0;  // who is at its rim does not get away by that
    Ref<Creature> next;
    for (auto& one : collidersInCircle(collider->bounds().middle(), reach + wriggling))
        if (auto here = one->get<Creature>(); here && !next && isFor(*here)) next = here;
    touch(next);
}

void HangingTool::released() {
    if (!std::exchange(isHeld, false)) return;
    touch(nullptr);
    object().getAbove<Rope>()->pulled = nullptr;
    World::soundFrom(let, position());
}

void HangingTool::touch(Ref<Creature> next) {
    if (next == who && isAtWork == bool(next)) return;  // whom it worked on may be no more
    who = next;
    if (std::exchange(isAtWork, bool(next))) ended();
    if (next) began(*next);
}

}  // namespace farm
