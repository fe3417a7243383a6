#pragma once
#include "core/keyboard/multi_touch_keyboard.h"
#include "engine/audio_source.h"

namespace piano {

/// The keyboard of one animal, which sings each key.
class Piano30 : public MultiTouchKeyboard {
public:
    COMPONENT(Piano30, MultiTouchKeyboard, animalAudioClips, animalAudioSources)
    std::vector<AudioClip> animalAudioClips;  ///< its own voice, in the order of the keys
    std::vector<Ref<AudioSource>> animalAudioSources;

    void enabled() override;

protected:
    void PlayPiano(Key key) override;
};

}  // namespace piano
