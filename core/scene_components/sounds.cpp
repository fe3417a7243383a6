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

void PlaySoundOnAnimation::started() {
    if (!sounds.empty()) return;
    for (auto& one : object().allComponents())
        if (auto source = Object::as<AudioSource>(*one)) sounds.push_back({source});
}

void PlaySoundOnAnimation::startSound(int soundNo) { run(play(sounds.at(soundNo))); }

Routine PlaySoundOnAnimation::play(Sound sound) {
    for (int i = 0; i < sound.playCount; i++) {
        sound.audio->play();
        co_await seconds(sound.audio->clip.length());
        co_await seconds(sound.pauseTime);
    }
}

void PlaySoundFromAnimation::playSound(int index) {
    if (!audioClips.empty()) play(audioClips.at(index), {.overlaps = true});
}
