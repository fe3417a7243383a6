#pragma once
#include "core/keyboard/multi_touch_keyboard.h"
#include "engine/audio_source.h"

namespace piano {

/// The keyboard of one animal, which sings each key.
class AnimalPiano : public MultiTouchKeyboard {
public:
    COMPONENT(AnimalPiano, MultiTouchKeyboard, animalSounds, animalAudioSources)
    std::vector<AudioClip> animalSounds;  ///< its own voice, in the order of the keys
    std::vector<Ref<AudioSource>> animalAudioSources;

    void enabled() override;

protected:
    void playKey(Key key) override;
};

}  // namespace piano
