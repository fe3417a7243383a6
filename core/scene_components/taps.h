#pragma once
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/collider.h"
#include "engine/event.h"
#include "engine/interface/tappable.h"
#include "engine/sprite.h"

// Is a touch a tap, a push or a grip? A finger that only taps never leaves its place, by more than small hands slide. One that
// does pushes the view, or what it has come down on; in scenes without such a view a `SceneTap` answers it like a tap. What a
// hand pulls or turns has a `Grip`, and answers as soon as the finger comes; the view goes along all the same.

/// In `released`: it was a tap. Games whose things are carried ask `isOnlyTapped`, which lets one come back.
bool isTap();

/// Something in the scene that answers a tap, wherever the finger lifts. However fast the taps come, it answers three times a
/// second.
class SceneTap : public Tappable {
public:
    COMPONENT(SceneTap, Tappable)
    void released() override;

protected:
    void tapped() final;
    virtual void answer() = 0;

private:
    friend class Grip;
    double lastAnswer = -1;
};

/// Comes after the `SceneTap` of what a hand pulls, turns or draws: ropes, cranks, curtains. That answers as soon as a finger
/// comes, whatever the finger does then.
class Grip : public Component {
public:
    COMPONENT(Grip, Component)
    void pressed() override;
    std::string mistakeInScene() const override;
};

/// The finger has taken it away, and out of the list or the tray that it lies in; one that only pushes that along, or slides on
/// to the next of its kind, has not.
bool isPulledOut(const Object& offered);

/// What is chosen: taken by a tap, and as well by a hand that pulls it to where it belongs. Beside a `Button` a `PullOut` does
/// that.
class Offered : public Tappable {
public:
    COMPONENT(Offered, Tappable)
    void released() override;
};

/// Says something.
class TouchSound : public SceneTap {
public:
    COMPONENT(TouchSound, SceneTap, sound)
    AudioClip sound;

protected:
    void answer() override;
};

/// Tells others at once that it was touched, whatever is locked.
class ItemClick : public Component {
public:
    COMPONENT(ItemClick, Component, onClick)
    Action onClick;
    Event<Ref<Object>> onObjectClick;
    Event<Ref<Collider>> onColliderClick;
    void pressed() override;
    bool answersAlways() const override { return true; }
};

/// Answers a finger that stays where it came down; one that moves means something else.
class StillTap : public Component {
public:
    COMPONENT(StillTap, Component)
    void pressed() override { setDown(true); }
    void released() override;

protected:
    virtual void tapped() = 0;
    /// The finger came down on it, or has left it.
    virtual void setDown(bool) {}
};

/// A figure that answers at once, whatever is locked.
class PlayfulFigure : public Component {
public:
    COMPONENT(PlayfulFigure, Component, myAnim, animClip, mySound)
    Ref<Animator> myAnim;
    std::string animClip = "TapAnimation";
    AudioClip mySound;
    void pressed() override;
    bool answersAlways() const override { return true; }
};
