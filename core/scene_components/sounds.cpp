#include "core/scene_components/sounds.h"

#include "core/sound_manager/sound_manager.h"

void PlaySoundAtStart::started() {
    if (audioSource)
        SoundManager::instance->playOn(audioSource);
    else
        play(audioClip);
}

void PlayScrollSound::started() { previousPlace = object().localPosition(); }

void PlayScrollSound::frame() {
    if (distance(object().localPosition(), previousPlace) < pace) return;
    previousPlace = object().localPosition();
    play(audioClip);
}

void PlaySoundFromAnimation::playSound(int index) {
    if (!audioClips.empty()) play(audioClips.at(index), {.overlaps = true});
}
