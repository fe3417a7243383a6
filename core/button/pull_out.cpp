/*
 * Lets a finger drag a copy of a button's picture out of the tray. dragged makes the copy once the
 * finger is more than 1.1 from the button, and released removes it and has the button act.
 */
#include "core/button/pull_out.h"

#include "core/drag/drag.h"
#include "core/scene_components/taps.h"
#include "engine/game.h"
#include "engine/interface/button.h"
#include "engine/touch.h"

void PullOut::dragged() {
    constexpr float pulled = 1.1f;
    if (!get<Button>()->isOn()) return;
    Vec2 finger = touchingFinger().position();
    if (!carried && distance(finger, position()) > pulled) {
        if (!onPull.isEmpty()) return onPull();
        Ref<Object> original = look ? look : Ref<Object>(object().children().back());
        carried = createObject("PulledOut");
        copyLooks(original, carried)->setLocalPosition(original->position() - position());
        moveToLayer(carried, Layer("UI"));
        shiftOrder(carried, 500);
        Drag::onHeld(carried);
    }
    if (carried) carried->setPosition(finger);
}

/// Back on its button it was a tap, which that has answered, and which may have closed the tray.
void PullOut::released() {
    if (!carried) return;
    carried->destroy();
    carried = nullptr;
    // Let go over the interface or not really pulled out, it does nothing more.
    if (!isWorking() || isPointerOverInterface() || !isPulledOut(object())) return;
    // Set just for the call of onTap, whose listeners can read it; a plain tap later finds none.
    place = touchingFinger().position();
    get<Button>()->onTap();
    place.reset();
}

void PullOut::disabled() {
    if (carried) carried->destroy();
}
