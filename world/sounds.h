#pragma once
#include "engine/audio_source.h"

/// What is heard in a `World` comes from somewhere: it grows softer beyond the view and is silent a screen away.
class WorldSounds {
public:
    static float loudness(Vec2 from);
    static void soundFrom(const AudioClip& clip, Vec2 from);
    /// One voice at a time: it cuts off the one before.
    void say(const AudioClip& clip, Vec2 from);
    void hush();
    /// Goes on until `endLoop`, and no longer than the thing is there; never twice at once.
    static void loop(const AudioClip& clip, Object& from);
    static void endLoop(const AudioClip& clip, const Object& from);
    /// A loop like any other, but one at a time, and the world's own music is silent while it is heard.
    void playTune(const AudioClip& clip, Ref<Object> from);
    void endTune(const Object& from);
    bool isTuneHeard() const { return tuneFrom && loudness(tuneFrom->position()) > 0; }
    bool isTuneOf(const Object& thing) const { return tuneFrom == &thing; }

protected:
    /// In each frame: all are as loud as they are near.
    void updateSounds();

private:
    Ref<AudioSource> voice;
    std::vector<Ref<AudioSource>> loops;
    Ref<Object> tuneFrom;
    AudioClip tune;
};
