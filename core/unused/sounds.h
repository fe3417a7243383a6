#pragma once
#include "engine/audio_source.h"

/// Sounds that a movement calls by their numbers.
class PlaySoundOnAnimation : public Component {
public:
    struct Sound {
        Ref<AudioSource> audio;
        int playCount = 1;
        float pauseTime = 0;  ///< seconds after each time
        RECORD(Sound, audio, playCount, pauseTime)
    };
    COMPONENT(PlaySoundOnAnimation, Component, sounds)
    OPERATIONS(PlaySoundOnAnimation, startSound)
    std::vector<Sound> sounds;  ///< by default all sources on its object, each once

    void startSound(int soundNo);
    void started() override;

private:
    Routine play(Sound sound);
};
