#pragma once
#include "engine/game.h"

/// For what works as long as fingers hold it, like a pedal. A short tap counts as half a second, so that who only taps gets off
/// the start, too.
class Held {
public:
    /// So many hold it now; may be said in each frame.
    void by(int fingers) {
        if (fingers > 0 && count == 0) since = gameSeconds();
        count = fingers;
    }
    int fingers() const { return count; }
    bool isWorking() const { return count > 0 || gameSeconds() - since < 0.5; }

private:
    int count = 0;
    double since = -1;
};
