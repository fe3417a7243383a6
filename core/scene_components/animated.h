#pragma once
#include "core/scene_components/taps.h"
#include "engine/animator.h"

/// A bee that flies off when its place is pressed, and is back at once.
class BeeTap : public Component {
public:
    COMPONENT(BeeTap, Component, bee, beePlace, clip1, clip2)
    Ref<Object> bee, beePlace;
    AudioClip clip1, clip2;  ///< the tap, and the flight

    void started() override;
    void pressed() override;
    void disabled() override;

private:
    void comeBack();
    Vec2 beeDefaultPlace;
};

/// Spins for two seconds.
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

/// Leaves its rest for the movement that its animator has for taps.
class TouchMovement : public SceneTap {
public:
    COMPONENT(TouchMovement, SceneTap, sound)
    OPERATIONS(TouchMovement, onAnimationComplete)
    Ref<AudioSource> sound;
    /// Called at the movement's end.
    void onAnimationComplete() { get<Animator>()->raise("idle"); }

protected:
    void answer() override;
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
    virtual void stir() { animator->play("tap"); }
    virtual void settle() {}
};

/// Lies in front of its neighbours until the animator above it goes on.
class LayerChangeForAnimation : public Component {
public:
    COMPONENT(LayerChangeForAnimation, Component, layerGap)
    int layerGap = 0;

    void enabled() override;
    void frame() override;
    void disabled() override;

private:
    std::string state;
    float progress = 0;
};
