#pragma once

/// A finger is on the screen, and not only a wrist or a thumb that rests there.
bool isFingerAtWork();

/// How long the child has stood still, for hints that wait and for whoever gets bored meanwhile.
class Standstill {
public:
    /// Once a frame: the seconds since a finger was last at work.
    float count();
    void end() { seconds = 0; }

private:
    float seconds = 0;
};
