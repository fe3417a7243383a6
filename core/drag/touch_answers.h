#pragma once
#include "engine/audio.h"
#include "engine/object.h"

/// Whatever the child takes up and every button it taps is heard, unless the game answers with a sound of its own in the same
/// frame.
class TouchAnswers : public Component {
public:
    COMPONENT(TouchAnswers, Component, takenUp, tapped)
    AudioClip takenUp, tapped;
    void created() override;
    void frame() override;

private:
    AudioClip answer;
};
