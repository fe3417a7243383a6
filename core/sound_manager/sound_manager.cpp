#include "core/sound_manager/sound_manager.h"

#include "core/game_manager/game_manager.h"
#include "engine/files.h"
#include "engine/game.h"
#include "engine/log.h"

AudioClip AudioLibrary::clip(const std::string& id) const {
    for (auto& one : audioCollection)
        if (one.id == id) return one.audioClip;
    return {};
}

namespace {

GameData& record() { return GameManager::instance->gameData; }

/// When the old scene is gone and the new one has not begun.
const bool isHeardAnew = [] {
    game::at(game::Phase::closed, [] {
        if (SoundManager::instance) SoundManager::instance->endSilence();
    });
    return true;
}();

}  // namespace

void SoundManager::created() {
    if (instance.get() != this) return destroy();
    object().makeLasting();
    buttonSource = addSource();
    for (int i = 0; i < 5; i++) effectSources.push_back(addSource());
}

Ref<AudioSource> SoundManager::addSource() { return object().add<AudioSource>(); }

/// Also what scenes play by themselves follows the switch, as soon as its own click has been heard.
void SoundManager::frame() {
    bool isMuted = isSilent || (!record().isSoundOn && !buttonSource->isPlaying());
    for (auto group : {SoundGroup::effects, SoundGroup::speech}) mixer.setMuted(group, isMuted);
}

void SoundManager::welcome() {
    auto recorded = dataFolder() / "MotherNote.wav";
    if (std::filesystem::exists(recorded)) playSound(AudioClip::fromFile(recorded, SoundGroup::speech));
}

// ---- Music

void SoundManager::playMusic(const AudioClip& clip, bool isLoop) {
    if (record().isMusicOn) mixer.playMusic(clip, isLoop).setVolume(musicVolume);
}

void SoundManager::stopMusic() { mixer.stopMusic(); }

void SoundManager::setMusicVolume(float value) {
    musicVolume = value;
    mixer.music().setVolume(value);
}

// ---- Buttons

void SoundManager::playButtonSound(int index) {
    if (index < 0 || index >= static_cast<int>(buttonSound.size()))
        return logMistake("there is no button sound " + std::to_string(index));
    playButtonSound(buttonSound[index]);
}

void SoundManager::playButtonSound() { playButtonSound(defaultButtonSound); }
void SoundManager::playButtonSound(const AudioClip& clip) { playOn(buttonSource, clip); }

// ---- Effects

void SoundManager::playSound(const AudioClip& audio, bool isLoop, bool canPlaySameAudio, float delay) {
    if (!record().isSoundOn || (!canPlaySameAudio && isHeard(audio))) return;
    auto source = isLoop ? addLoop() : freeSource();
    source->clip = audio;
    source->isLooping = isLoop;
    source->playAfter(delay);
}

void SoundManager::playSound(const std::string& audioID) {
    if (currentAudioLibrary) playSound(currentAudioLibrary->clip(audioID));
}

void SoundManager::playEndSound() {
    if (!endSounds.empty()) playSound(randomOf(endSounds), false, true);
}

bool SoundManager::isHeard(const AudioClip& clip) const {
    auto plays = [&](auto& source) { return source && source->isPlaying() && source->clip == clip; };
    return std::ranges::any_of(effectSources, plays) || std::ranges::any_of(loops, plays);
}

Ref<AudioSource> SoundManager::freeSource() {
    for (auto& source : effectSources)
        if (!source->isPlaying()) return source;
    effectSources.push_back(addSource());
    return effectSources.back();
}

Ref<AudioSource> SoundManager::addLoop() {
    std::erase_if(loops, [](auto& source) { return !source; });
    loops.push_back(createObject("Loop")->add<AudioSource>());
    return loops.back();
}

void SoundManager::endLoop(Ref<AudioSource> source) {
    source->stop();
    source->object().destroy();
}

void SoundManager::stopSound(const AudioClip& clip) {
    for (auto& source : effectSources)
        if (source->clip == clip) source->stop();
    for (auto& source : loops)
        if (source && source->clip == clip) endLoop(source);
}

void SoundManager::stopSounds() {
    buttonSource->stop();
    for (auto& source : effectSources) source->stop();
    for (auto& source : loops)
        if (source) endLoop(source);
}

void SoundManager::beginSilence() {
    stopSounds();
    isSilent = true;
}

void SoundManager::endSilence() {
    if (std::exchange(isSilent, false)) stopSounds();
}

void SoundManager::playOn(Ref<AudioSource> source) {
    if (record().isSoundOn && source) source->play();
}

void SoundManager::playOn(Ref<AudioSource> source, const AudioClip& clip) {
    if (!record().isSoundOn || !source) return;
    source->clip = clip;
    source->play();
}

void SoundManager::stopSound(Ref<AudioSource> source) {
    if (source) source->stop();
}

// ---- The grown-up's switches

void SoundManager::toggleSound() {
    playButtonSound(0);
    record().isSoundOn = !record().isSoundOn;
    GameManager::instance->saveGameData();
}

void SoundManager::toggleMusic() {
    playButtonSound(0);
    record().isMusicOn = !record().isMusicOn;
    GameManager::instance->saveGameData();
    musicSwitched();
}

void SoundManager::musicSwitched() { record().isMusicOn ? playMusic(menuMusic, true) : stopMusic(); }

// ---- For scenes

void play(const AudioClip& clip, PlayOptions options) {
    SoundManager::instance->playSound(clip, options.loops, options.overlaps, options.delay);
}

void hush(const AudioClip& clip) {
    if (SoundManager::instance) SoundManager::instance->stopSound(clip);  // it is gone before the last scene
}

void playClick() { SoundManager::instance->playButtonSound(); }
void playRight() { SoundManager::instance->playButtonSound(1); }
void playWrong() { SoundManager::instance->playButtonSound(2); }
