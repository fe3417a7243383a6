/*
 * Gives the hand its moves until the first collider under a finger belongs here, then takes back
 * the callback, which holds `this`, and removes itself.
 */
#include "games/music/first_touch.h"

#include "engine/collider.h"
#include "engine/touch.h"

void FirstTouch::started() {
    help->next = [this] { return HelpingHand::Move{from, to}; };
}

void FirstTouch::frame() {
    for (const Finger& finger : fingers()) {
        auto hit = collidersAt(finger.position());
        if (hit.empty() || hit[0]->object().getAbove<FirstTouch>().get() != this) continue;
        help->next = {};
        return remove();
    }
}
