#pragma once
#include <algorithm>

#include "engine/collider.h"
#include "engine/touch.h"

/// The finger is about where it came down, or there again: it has only tapped.
inline bool isAboutThere(const Finger& finger) { return distance(finger.screen, finger.start) < tapReach(); }

/// In `released`: the finger has only tried out what it touched. For a thing that is to be carried that is no mistake.
inline bool isOnlyTapped() { return !isTouchLost() && isAboutThere(touchingFinger()); }

/// In `tapped`, where the place counts: what a finger means lies where it came down, and not where it slid to.
Vec2 tappedPlace();

/// Along the way of a finger since it was last seen, in steps so small that the quickest one jumps over nothing. It goes to the
/// end, or until `takes` says no.
template <class Takes>
void alongWay(Vec2 from, Vec2 finger, Takes&& takes) {
    constexpr float step = 0.1f;
    do from = towards(from, finger, step);
    while (takes(from) && from != finger);
}

/// Some finger is on it, wherever that came down.
inline bool isFingerOn(const Collider& thing) {
    return std::ranges::any_of(fingers(), [&](auto& finger) { return !finger.isGone && thing.holds(finger.position()); });
}

/// A finger has come down somewhere, also while another one holds something: for games in which each tap counts, wherever it
/// lands. Fingers of one hand that land together are one tap.
bool isTappedAnywhere();
