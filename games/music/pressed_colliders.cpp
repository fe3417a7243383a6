/*
 * Calls press with the index of the collider that comes first under a new finger; a finger that
 * lands elsewhere is ignored.
 */
#include "games/music/pressed_colliders.h"

#include "engine/touch.h"

void PressedColliders::frame() {
    for (const Finger& finger : fingers()) {
        if (!finger.isNew) continue;
        auto hit = collidersAt(finger.position());
        auto found = hit.empty() ? colliders.end() : std::ranges::find(colliders, hit[0]);
        if (found != colliders.end()) press(static_cast<int>(found - colliders.begin()));
    }
}
