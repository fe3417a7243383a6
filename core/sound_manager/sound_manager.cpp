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

void SoundManager::created() {
    if (instance.get() != this) return destroy();
    object().makeLasting();
    buttonSource = addSource();
    for (int i = 0; i < 5; i++) effectSources.push_back(addSource());
}

Ref<AudioSource> SoundManager::addSource() { return object().add<AudioSource>(); }

void SoundManager::initialize() {
    GameManager& game = *GameManager::instance;
    if (GameManager::gameLoadTimes == 0 && game.gameData.timesPlayed == 0) {
        game.gameData.isMusicOn = game.gameData.isSoundOn = true;
        game.saveGameData();
    }
    isSoundOn = game.gameData.isSoundOn;
    isMusicOn = game.gameData.isMusicOn;
    playMusic(menuMusic, true);
    playWelcomeMessage();
}

void SoundManager::followSwitches() {
    const GameData& data = GameManager::instance->gameData;
    isSoundOn = data.isSoundOn;
    if (isMusicOn == data.isMusicOn) return;
    isMusicOn = data.isMusicOn;
    isMusicOn ? playMusic(menuMusic, true) : stopMusic();
}

void SoundManager::playWelcomeMessage() {
    auto recorded = dataFolder() / "MotherNote.wav";
    if (std::filesystem::exists(recorded)) playSound(AudioClip::fromFile(recorded, SoundGroup::speech));
}

// ---- Music

void SoundManager::playMusic(const AudioClip& clip, bool isLoop) {
    if (isMusicOn) mixer.playMusic(clip, isLoop).setVolume(musicVolume);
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
    if (!isSoundOn || (!canPlaySameAudio && isHeard(audio))) return;
    auto source = freeSource();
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
    return std::any_of(effectSources.begin(), effectSources.end(),
                       [&](auto& source) { return source->isPlaying() && source->clip == clip; });
}

Ref<AudioSource> SoundManager::freeSource() {
    for (auto& source : effectSources)
        if (!source->isPlaying()) return source;
    effectSources.push_back(addSource());
    return effectSources.back();
}

void SoundManager::stopSound(const AudioClip& clip) {
    for (auto& source : effectSources)
        if (source->clip == clip) source->stop();
}

void SoundManager::stopSounds() {
    buttonSource->stop();
    for (auto& source : effectSources) source->setOn(false);
    stopCalls(&SoundManager::openSources);
    after(0.5f, &SoundManager::openSources);
}

void SoundManager::openSources() {
    for (auto& source : effectSources) source->setOn(true);
}

void SoundManager::playOn(Ref<AudioSource> source) {
    if (isSoundOn && source) source->play();
}

void SoundManager::playOn(Ref<AudioSource> source, const AudioClip& clip) {
    if (!isSoundOn || !source) return;
    source->clip = clip;
    source->play();
}

void SoundManager::stopSound(Ref<AudioSource> source) {
    if (source) source->stop();
}

// ---- The grown-up's switches

void SoundManager::toggleSound() {
    playButtonSound(0);
    GameManager::instance->gameData.isSoundOn = isSoundOn = !isSoundOn;
    GameManager::instance->saveGameData();
}

void SoundManager::toggleMusic() {
    playButtonSound(0);
    GameManager::instance->gameData.isMusicOn = isMusicOn = !isMusicOn;
    GameManager::instance->saveGameData();
    isMusicOn ? playMusic(menuMusic, true) : stopMusic();
}

// ---- For scenes

void play(const AudioClip& clip, PlayOptions options) {
    SoundManager::instance->playSound(clip, options.loops, options.overlaps, options.delay);
}

void hush(const AudioClip& clip) {
    if (SoundManager::instance) SoundManager::instance->stopSound(clip);  // it is gone before the last scene
}
