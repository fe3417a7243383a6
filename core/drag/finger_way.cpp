/*
 * Smooths a finger's uneven reports into the way of two frames, which fades while the finger
 * rests.
 */
#include "core/drag/finger_way.h"

#include <algorithm>

constexpr float kept = 2, rest = 3;  // frames; a slow device is silent for less than a rest

void FingerWay::follow(Vec2 finger) {
    if (finger == to) return void(silentFrames++);
    auto silence = static_cast<float>(silentFrames);
    // After two silent frames a way of 6 counts as 6 * 2 / 3 = 4.
    Vec2 before = silence < rest ? to - from : Vec2{}, now = (finger - to) * (kept / (silence + 1));
    from = finger - mix(before, now, 0.5f);
    to = finger;
    silentFrames = 0;
}

Vec2 FingerWay::last(Vec2 finger) const {
    float left = finger == to ? std::max(0.f, 1 - static_cast<float>(silentFrames) / rest) : 1;
    FingerWay whole = *this;
    whole.follow(finger);
    return (whole.to - whole.from) * left;
}
