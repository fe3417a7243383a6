#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "games/music/musical_tap/playable.h"

namespace musical_tap {

/// One of a row of stones that sing together.
class SingingRock : public Playable {
public:
    COMPONENT(SingingRock, Playable, glowPicture)
    Picture glowPicture, normPicture;
    Ref<Sprite> sprite;

    void started() override;
    void glow() { sprite->picture = glowPicture; }
    void rest() { sprite->picture = normPicture; }

protected:
    void play() override;
};

class HoneyPot;

/// Sends the bee into the honey pot, where it stays until the child lets it out.
class HoneyBee : public Playable {
public:
    COMPONENT(HoneyBee, Playable, collider)
    Ref<HoneyPot> honeyPot;  ///< its pot, which makes itself known
    Ref<Collider> collider;
    int state = 2;  ///< 0: on its way into the pot; 1: in it; 2: outside

protected:
    void play() override;
};

/// A honey pot. What it does depends on where the bee is.
class HoneyPot : public Playable {
public:
    COMPONENT(HoneyPot, Playable, animator, honeyPot, animDuration, collider)
    Ref<Animator> animator;
    Ref<HoneyBee> honeyPot;
    float animDuration = 1;
    Ref<Collider> collider;

    void started() override { honeyPot->honeyPot = this; }
    /// The next step of its story; the one before ends, if it still goes on.
    void play() override;

private:
    Routine playAnim();
    RoutineHandle step;
};

/// The glade itself: wherever nothing else is, the finger finds a quiet tone and a little glitter.
class Glade : public Playable {
public:
    COMPONENT(Glade, Playable, audioClip, glitter)
    AudioClip audioClip;
    Ref<Object> glitter;

protected:
    void play() override;
};

}  // namespace musical_tap
