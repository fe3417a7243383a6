#pragma once
#include "engine/audio.h"
#include "engine/camera.h"
#include "engine/sprite.h"

/// A photograph of a happy moment, seen for a while in a frame: `<object name="Souvenir" from="core/pictures/souvenir"/>`, then
/// `co_await souvenir->take(middle, 6)`, which sees so much of the world from top to bottom.
class Souvenir : public Component {
public:
    COMPONENT(Souvenir, Component, lens, frame, print, flash, shutter)
    Ref<Camera> lens;
    Ref<Object> frame;
    Ref<Sprite> print, flash;
    AudioClip shutter;

    Routine take(Vec2 middle, float height);
    /// Gone at once.
    void putAway();
};
