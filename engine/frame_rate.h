#pragma once
#include <chrono>

#include "engine/text.h"

/// For those who build scenes: writes into a text how many frames a second were drawn since it did so last.
class FrameRate : public Component {
public:
    COMPONENT(FrameRate, Component, text, seconds)
    Ref<Text> text;
    float seconds = 1;
    /// Shows it in the middle of the upper edge, or takes it away again.
    static void toggle();

    void started() override { since = Clock::now(); }
    void frame() override;

private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point since;
    int frames = 0;
};
