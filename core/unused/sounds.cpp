/*
 * Plays numbered sounds as routines, each repeated with pauses; an empty list is filled from the
 * object's own audio sources.
 */
#include "core/unused/sounds.h"

#include "engine/game.h"

void PlaySoundOnAnimation::started() {
    if (!sounds.empty()) return;
    for (auto& one : object().allComponents())
        if (auto source = Object::as<AudioSource>(*one)) sounds.push_back({source});
}

void PlaySoundOnAnimation::startSound(int soundNo) { run(play(sounds.at(soundNo))); }

// Takes the entry by value, because the routine lives on after `startSound` has returned.
Routine PlaySoundOnAnimation::play(Sound sound) {
    for (int i = 0; i < sound.playCount; i++) {
        sound.audio->play();
        co_await seconds(sound.audio->clip.length());
        co_await seconds(sound.pauseTime);
    }
}
