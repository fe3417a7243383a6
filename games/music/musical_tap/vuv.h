#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "games/music/musical_tap/playable.h"

namespace musical_tap {

/// The dancer. A tap brings another dance.
class Vuv : public Playable {
public:
    COMPONENT(Vuv, Playable, songs)
    std::vector<AudioClip> songs;  ///< of the dances
    AudioClip song;                ///< heard now, round and round

    void started() override { begin("1", songs.at(1)); }
    void begin(const std::string& dance, const AudioClip& music);
    void frame() override;

protected:
    void play() override;

private:
    double begun = 0;  ///< the song
};

/// Lies around until the child gives it to Vuv.
class Instrument : public Playable {
public:
    COMPONENT(Instrument, Playable, dance, music, inHands)
    std::string dance;  ///< how Vuv moves with it
    AudioClip music;
    Ref<Object> inHands;  ///< shows that Vuv has it

    void putBack();

protected:
    void play() override;
};

}  // namespace musical_tap
