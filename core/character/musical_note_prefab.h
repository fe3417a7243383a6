#pragma once
#include "engine/sprite.h"

/// A note that rises from a key that was played: it appears, floats up and fades away.
class MusicalNotePrefab : public Component {
public:
    COMPONENT(MusicalNotePrefab, Component, musicalNoteSprites, fadingSeconds)
    std::vector<Picture> musicalNoteSprites;
    float fadingSeconds = 1;

    /// A copy of the template rises from there and is gone. The parent takes it along when it leaves.
    static void rise(Ref<Object> noteTemplate, Vec2 from, float scale = 1, Ref<Object> parent = nullptr);

    void Scale(float scale) { object().setLocalScale(scale); }
    /// Its mover carries it up.
    void MoveNotePrefab(float distance, float startAfterSec);
    void Destroy(float destroyTime);
    void started() override;

private:
    void show();
    float appeared = 0, remaining = 1;
};
