/*
 * Turns the list of fingers into calls on the targets under them, with one `Touch` remembered per
 * finger. Each frame ended touches are closed first, then new fingers begin and known ones move.
 */
#include "core/unused/touch_tracker.h"

#include "engine/collider.h"

namespace {

Ref<TouchTarget> handlerAt(Vec2 place) {
    auto hit = collidersAt(place);
    return hit.empty() ? nullptr : hit[0]->get<TouchTarget>();
}

}  // namespace

void TouchTracker::frame() {
    endLifted();
    // Walks a copy, so the loop doesn't depend on the live list while targets are being called.
    for (auto& finger : std::vector(fingers())) {
        if (finger.isNew) {
            begin(finger);
            continue;
        }
        for (auto& touch : touches)
            if (touch.id == finger.id && touch.place != finger.screen) move(touch, finger);
    }
}

/// Also those whose end was never seen, because the app was paused.
void TouchTracker::endLifted() {
    std::vector<Touch> lifted;
    std::erase_if(touches, [&](Touch& touch) {
        for (auto& finger : fingers())
            if (finger.id == touch.id && !finger.isNew) {
                if (!finger.isGone) return false;
                touch.place = finger.screen;
            }
        // The calls wait until the ended touches are out of `touches`, so no target is called in
        // the middle of the erasing.
        lifted.push_back(touch);
        return true;
    });
    for (auto& touch : lifted) {
        // The release goes to whatever is touched now, which needn't be the target where the
        // finger began.
        if (touch.touched && touch.beganOnOne) touch.touched->onTouchUp(touch.place);
        if (touch.touched) touch.touched->onTouchExit(touch.place);
    }
}

void TouchTracker::begin(const Finger& finger) {
    auto handler = handlerAt(finger.position());
    touches.push_back({finger.id, finger.screen, handler, handler != nullptr});
    if (!handler) return;
    handler->onTouchDown(finger.screen);
    handler->onTouchEnter(finger.screen);
}

void TouchTracker::move(Touch& touch, const Finger& finger) {
    touch.place = finger.screen;
    if (touch.touched && touch.beganOnOne) touch.touched->onTouchDrag(finger.screen);
    auto now = handlerAt(finger.position());
    if (now == touch.touched) return;
    // The new target is stored before the old one hears of the exit, so the touch is already up to
    // date during both calls.
    if (auto before = std::exchange(touch.touched, now)) before->onTouchExit(finger.screen);
    if (now) now->onTouchEnter(finger.screen);
}
