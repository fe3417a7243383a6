#pragma once
#include "engine/sprite.h"

/// A note that rises from a key that was played: it appears, floats up and fades away.
class RisingNote : public Component {
public:
    COMPONENT(RisingNote, Component, musicalNotePictures, fadingSeconds)
    std::vector<Picture> musicalNotePictures;
    float fadingSeconds = 1;

    /// A copy of the template rises from there and is gone. The parent takes it along when it leaves.
    static void rise(Ref<Object> noteTemplate, Vec2 from, float scale = 1, Ref<Object> parent = nullptr);

    void setScale(float scale) { object().setLocalScale(scale); }
    /// Its mover carries it up.
    void moveNote(float distance, float startAfterSec);
    void destroyAfter(float destroyTime);
    void started() override;

private:
    void show();
    float appeared = 0, remaining = 1;
};
