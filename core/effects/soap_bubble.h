#pragma once
#include "engine/audio.h"
#include "engine/object.h"

/// Rises until it bursts: at the top, or earlier at the touch of a finger, which may hold something. It comes from under the
/// finger, so it can be touched only after a moment.
class SoapBubble : public Component {
public:
    COMPONENT(SoapBubble, Component, burst)
    AudioClip burst;

    void started() override;
    void hovered() override;

private:
    void pop();
};
