#pragma once
#include "engine/audio.h"

/// What would have been heard in one frame without a sound device, for those who judge the sound of a game.
struct Heard {
    struct Start {
        std::string recording;  ///< the one that was taken of several: `pop-3`
        SoundGroup group;
        float delay, seconds;
        bool isLooping;
    };
    std::vector<float> samples;
    std::vector<float> words;  ///< the share of them that is speech
    std::vector<Start> starts;
};
/// The frame in which a word or an effect began that is heard at once; 0 if there was none.
uint64_t frameOfLastSound();
/// Is handed each frame until the mixer is reset.
void setEar(std::function<void(const Heard&)> ear);
