#pragma once
#include "engine/audio_source.h"

/// Sounds when the scene begins, unless a grown-up has switched sounds off.
class PlaySoundAtStart : public Component {
public:
    COMPONENT(PlaySoundAtStart, Component, audioClip, audioSource)
    AudioClip audioClip;
    Ref<AudioSource> audioSource;  ///< goes before the clip
    void started() override;
};

/// On what a finger scrolls: it clicks again and again on its way.
class PlayScrollSound : public Component {
public:
    COMPONENT(PlayScrollSound, Component, audioClip, pace)
    AudioClip audioClip;
    float pace = 1;  ///< from one sound to the next
    void started() override;
    void frame() override;

private:
    Vec2 previousPlace;
};

/// Sounds that a movement calls by their numbers.
class PlaySoundFromAnimation : public Component {
public:
    COMPONENT(PlaySoundFromAnimation, Component, audioClips)
    OPERATIONS(PlaySoundFromAnimation, playSound)
    std::vector<AudioClip> audioClips;
    void playSound(int index);
};
