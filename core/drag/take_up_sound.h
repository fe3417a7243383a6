#pragma once
#include "engine/audio.h"
#include "engine/object.h"

/// Whatever the child takes up is heard, unless the game answers with a sound of its own in the same frame.
class TakeUpSound : public Component {
public:
    COMPONENT(TakeUpSound, Component, sound)
    AudioClip sound;
    void created() override;
    void frame() override;

private:
    bool isTakenUp = false;
};
