#pragma once
#include "core/scene_components/in_between.h"
#include "core/scene_components/taps.h"
#include "engine/animator.h"

/// Spins for two seconds after each tap.
class TouchRotate : public SceneTap {
public:
    COMPONENT(TouchRotate, SceneTap, sound, objectToRotate, speed)
    Ref<AudioSource> sound;
    Ref<Object> objectToRotate;
    float speed = 360;  ///< degrees each second

    void frame() override;

protected:
    void answer() override;

private:
    void setSpinning(bool to);
    bool isSpinning = false;
};

/// A thing that moves and sounds as soon as a finger comes down on it, and then takes a moment for itself.
class PlayfulThing : public Component {
public:
    COMPONENT(PlayfulThing, Component, animator, audioClip, animDuration, collider)
    Ref<Animator> animator;
    AudioClip audioClip;
    float animDuration = 0.5f;
    Ref<Collider> collider;  ///< is off meanwhile; its own, unless the scene names another one

    void started() override;
    void pressed() override;

protected:
    virtual bool canAnswer() const { return true; }
    /// What it says this time.
    virtual AudioClip voice() const { return audioClip; }
    virtual void stir() { playInBetween(*this, animator, "tap"); }
    virtual void settle() {}
};
