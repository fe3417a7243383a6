#pragma once
#include <map>

#include "engine/audio.h"
#include "engine/game.h"

/// What a place, or scenery, does besides squashing when it is tapped. Unlike a `TapProp` it never takes the finger from things:
/// it counts only where nothing else answers.
class TapAnswer : public Component {
public:
    COMPONENT(TapAnswer, Component, sound, onTap)
    AudioClip sound = "boing-small";
    Action onTap;  ///< `Mole/Animator.play(duck)`
};

/// Lets all places, all scenery that `Stands` and all water answer taps; grass and sky give a few sparks. The world adds it to
/// itself.
class TapAnswers : public Component {
public:
    COMPONENT(TapAnswers, Component)
    void frame() override;

private:
    static Ref<Object> placeAt(Vec2 point);
    void answer(const Ref<Object>& place, Vec2 point);
    std::map<int, Ref<Object>> pressed;  ///< by each finger that came down where nothing else wants it: the place there, or none
};
