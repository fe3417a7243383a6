#pragma once
#include "core/keyboard/strings.h"
#include "core/scene_components/taps.h"
#include "core/sound_manager/ensemble.h"
#include "engine/animator.h"
#include "world/spot.h"

namespace show_square {

/// Beats once a tap. With a band it begins a rhythm instead, and ends it at the next tap; all rhythms share one beat.
class Drum : public Component {
public:
    COMPONENT(Drum, Component, audioClip, band)
    AudioClip audioClip;
    Ref<Ensemble> band;
    bool isPlaying = false;  ///< its rhythm is playing
    void pressed() override;

private:
    void setPlaying(bool plays);
    void listen();
};

class Guitar : public Strings {
public:
    COMPONENT(Guitar, Strings)

protected:
    void playKey(Key key) override;
};

class GuitarString : public Component {
public:
    COMPONENT(GuitarString, Component, sound)
    AudioClip sound;
    void dragged() override {}  // it keeps the finger, which would push the view along
};

/// A key that sounds and lights up as long as it is held.
class PianoKey : public Component {
public:
    COMPONENT(PianoKey, Component, sound, tapHint)
    AudioClip sound;
    Ref<Object> tapHint;
    void pressed() override;
    void dragged() override {}  // it keeps the finger
    void released() override;
};

/// Takes another height at each tap, and sounds as deep as it is long.
class OrganPipe : public SceneTap {
public:
    COMPONENT(OrganPipe, SceneTap, minScale, maxScale, pipe, top, sounds)
    int minScale = 1, maxScale = 4;  ///< below this
    Ref<Object> pipe, top;           ///< what grows, and what lies on it
    std::vector<AudioClip> sounds;   ///< from the lowest height on
    void started() override { changeHeight(); }

protected:
    void answer() override;

private:
    void changeHeight();
    int height = 0;
};

class RainbowPillar : public SceneTap {
public:
    COMPONENT(RainbowPillar, SceneTap, soundOnTap)
    AudioClip soundOnTap;

protected:
    void answer() override;
};

/// Sings a whole song, and hears nothing meanwhile.
class StageMicrophone : public SceneTap {
public:
    COMPONENT(StageMicrophone, SceneTap, audioClips)
    std::vector<AudioClip> audioClips;

protected:
    void answer() override;

private:
    bool isSinging = false;
};

}  // namespace show_square
