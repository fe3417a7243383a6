#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "games/music/musical_tap/playable.h"

namespace musical_tap {

/// The dancer. A tap brings another dance.
class Vuv : public Playable {
public:
    COMPONENT(Vuv, Playable, animator, tapSounds, instrumentSounds)
    Ref<Animator> animator;
    std::vector<AudioClip> tapSounds;         ///< the music of each dance
    std::vector<AudioClip> instrumentSounds;  ///< by the ids of the instruments
    AudioClip selectedSound;                  ///< heard now, round and round

    void started() override;
    /// Plays an instrument.
    void playAnim(int id);

protected:
    void play() override;

private:
    void playLoop(const AudioClip& clip);
};

/// Lies around until the child gives it to Vuv.
class Instrument : public Playable {
public:
    COMPONENT(Instrument, Playable, id, inHands)
    int id = 0;
    Ref<Object> inHands;  ///< shows that Vuv has it
    Vec2 ownPlace;

    void started() override { ownPlace = position(); }
    void putBack();

protected:
    void play() override;
};

}  // namespace musical_tap
