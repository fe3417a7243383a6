#pragma once
#include "engine/audio.h"
#include "engine/object.h"

/// Whatever the child takes up, every button it taps and everybody whose face it touches is heard, unless the game answers with a
/// sound of its own in the same frame.
class TouchAnswers : public Component {
public:
    COMPONENT(TouchAnswers, Component, takenUp, tapped, tickled)
    AudioClip takenUp, tapped, tickled;
    void created() override;
    void frame() override;

private:
    AudioClip answer;
};
