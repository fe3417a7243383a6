#pragma once
#include "engine/audio.h"
#include "engine/object.h"

/// A thing in the scene that sounds. Its fields can be changed while it plays. It falls silent when it is hidden or
/// switched off, and holds its breath while its scene is put aside.
class AudioSource : public Component {
public:
    COMPONENT(AudioSource, Component, clip, volume, pitch, isLooping, playsOnStart)
    OPERATIONS(AudioSource, play, playAlso, stop)

    AudioClip clip;
    float volume = 1, pitch = 1;
    bool isLooping = false, playsOnStart = false;

    /// From the start of the clip, in place of what it played before.
    void play() { playAfter(0); }
    void playAfter(float seconds);
    /// Another sound on top, by its name, as loud and as high as this one.
    void playAlso(std::string name);
    void stop() { voice.stop(); }
    void pause();
    void resume();
    bool isPlaying() const { return voice.isPlaying(); }
    float time() const { return voice.position(); }
    void setTime(float seconds) { voice.setPosition(seconds); }

    void enabled() override;
    void disabled() override { stop(); }

    /// Takes over what has changed since the last frame. False when the sound has ended.
    bool follow();

private:
    Voice voice;
    bool isHeld = false;
};
