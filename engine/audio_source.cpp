/*
 * Keeps sounds that are playing in step with the fields of their sources. playAfter starts the
 * clip and enters the source in sounding; in the late phase follow hands volume, pitch, looping
 * and pauses on to the voice. Sources that are gone or whose voice has ended drop out of the list.
 */
#include "engine/audio_source.h"

#include "engine/game.h"
#include "engine/log.h"

namespace {

std::vector<Ref<AudioSource>> sounding;

const bool followsFrames = [] {
    game::at(game::Phase::late, [] { std::erase_if(sounding, [](auto& one) { return !one || !one->follow(); }); });
    return true;
}();

}  // namespace

void AudioSource::enabled() {
    if (playsOnStart) play();
}

void AudioSource::playAfter(float seconds) {
    // Comes before the check, so that a source that is not working still falls silent.
    stop();
    if (!isWorking()) return;
    isHeld = false;
    voice = mixer.play(clip, {.volume = volume, .pitch = pitch, .isLooping = isLooping, .delay = seconds});
    // A source that is started again while it sounds must not be followed twice.
    if (std::ranges::find(sounding, Ref<AudioSource>(this)) == sounding.end()) sounding.push_back(this);
}

void AudioSource::playAlso(std::string name) {
    if (!AudioClip(name).exists()) return logMistake("there is no sound called " + name);
    if (isWorking()) mixer.play(name, {.volume = volume, .pitch = pitch});
}

void AudioSource::pause() {
    isHeld = true;
    voice.pause();
}

void AudioSource::resume() {
    isHeld = false;
    voice.resume();
}

bool AudioSource::follow() {
    if (!voice) return false;
    voice.setVolume(volume);
    voice.setPitch(pitch);
    voice.setLooping(isLooping);
    // A resume() by code has no effect on a scene that is aside, since this pauses the voice
    // again.
    isHeld || object().scene().isAside ? voice.pause() : voice.resume();
    return true;
}
