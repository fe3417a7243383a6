#pragma once
#include "engine/geometry.h"

/// The way that a finger takes in a thirtieth of a second, which gives a throw its speed. A slow device hears of the finger only
/// now and then, and of a longer way at once.
class FingerWay {
public:
    void begin(Vec2 finger) { from = to = finger, silentFrames = 0; }
    /// In each frame in which it drags.
    void follow(Vec2 finger);
    /// When it lifts: nothing, if it had come to rest.
    Vec2 last(Vec2 finger) const;

private:
    Vec2 from, to;
    int silentFrames = 0;
};
