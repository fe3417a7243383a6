#pragma once
#include "engine/audio_source.h"

/// Sounds that are played by their ids. A data asset: a template that carries this component.
class AudioLibrary : public Component {
public:
    struct AudioData {
        std::string id;
        AudioClip audioClip;
        RECORD(AudioData, id, audioClip)
    };
    COMPONENT(AudioLibrary, Component, audioCollection)
    std::vector<AudioData> audioCollection;

    /// Empty if there is no such id.
    AudioClip clip(const std::string& id) const;
};

/// All music and sounds of the app. It follows the grown-up's switches, which stand in the player's record, and lives as long as
/// the app. What sounds belongs to its scene: a loop ends with the scene in which it began.
class SoundManager : public Manager {
public:
    MANAGER(SoundManager, Manager, defaultButtonSound, handAppear, buttonSound, endSounds, menuMusic)
    OPERATIONS(SoundManager, toggleSound, toggleMusic, stopMusic)
    AudioClip defaultButtonSound;
    AudioClip handAppear;
    std::vector<AudioClip> buttonSound;  ///< the click, that of a right move, that of a wrong one
    std::vector<AudioClip> endSounds;
    AudioClip menuMusic;  ///< the menu's music

    Ref<AudioSource> buttonSource;
    std::vector<Ref<AudioSource>> effectSources;  ///< grows when all are busy
    Ref<AudioLibrary> currentAudioLibrary;

    /// Plays the message that a grown-up has recorded.
    void welcome();

    void playMusic(const AudioClip& clip, bool isLoop);
    void stopMusic();
    void setMusicVolume(float value);

    void playButtonSound(int index);
    void playButtonSound();
    void playButtonSound(const AudioClip& clip);

    /// With `canPlaySameAudio` the clip may overlap itself.
    void playSound(const AudioClip& audio, bool isLoop = false, bool canPlaySameAudio = false, float delay = 0);
    /// By its id in the current library.
    void playSound(const std::string& audioID);
    void playEndSound();
    void stopSound(const AudioClip& clip);
    /// Silences all effects.
    void stopSounds();
    /// Nothing is heard of a scene that is being left, whatever it still plays, until `endSilence` or the next scene.
    void beginSilence();
    void endSilence();

    // Sources that belong to the caller
    void playOn(Ref<AudioSource> source);
    void playOn(Ref<AudioSource> source, const AudioClip& clip);
    void stopSound(Ref<AudioSource> source);

    void toggleSound();
    void toggleMusic();
    /// The record says something else than before: the menu's music begins, or all music ends.
    void musicSwitched();
    void setAudioLibrary(Ref<AudioLibrary> library) { currentAudioLibrary = library; }
    void resetAudioLibrary() { currentAudioLibrary = nullptr; }

    void created() override;
    void frame() override;

private:
    bool isHeard(const AudioClip& clip) const;
    Ref<AudioSource> freeSource();
    Ref<AudioSource> addLoop();
    static void endLoop(Ref<AudioSource> source);
    Ref<AudioSource> addSource();

    std::vector<Ref<AudioSource>> loops;  ///< each on an object of its scene
    bool isSilent = false;
    float musicVolume = 1;
};

struct PlayOptions {
    bool loops = false;     ///< until `hush`, or the end of the scene
    bool overlaps = false;  ///< may sound several times at once; otherwise it is left out while it is still heard
    float delay = 0;        ///< in seconds
};

/// `play(pop)`, `play(engine, {.loops = true})`: how all scenes play their sounds. In a class that has a `play` of its own,
/// `::play(pop)`.
void play(const AudioClip& clip, PlayOptions options = {});
/// Ends all that plays this sound.
void hush(const AudioClip& clip);

void playClick();  ///< what every button says
void playRight();  ///< after a right move
void playWrong();  ///< after a wrong one
