#pragma once
#include "engine/audio_source.h"

/// Sounds that are played by their ids. A data asset: a template that carries this component.
class AudioLibrarySO : public Component {
public:
    struct AudioData {
        std::string id;
        AudioClip audioClip;
        RECORD(AudioData, id, audioClip)
    };
    COMPONENT(AudioLibrarySO, Component, audioCollection)
    std::vector<AudioData> audioCollection;

    /// Empty if there is no such id.
    AudioClip GetAudioClip(const std::string& id) const;
};

/// All music and sounds of the app. It follows the grown-up's switches and lives as long as the app.
class SoundManager : public Manager {
public:
    MANAGER(SoundManager, Manager, defaultButtonSound, handAppear, buttonSound, gameCompleteSfx, oldmcdSound)
    OPERATIONS(SoundManager, ToggleSound, ToggleMusic, StopBgMusic)
    AudioClip defaultButtonSound;
    AudioClip handAppear;
    std::vector<AudioClip> buttonSound;  ///< 0 the click, 1 a right move, 2 a wrong one
    std::vector<AudioClip> gameCompleteSfx;
    AudioClip oldmcdSound;  ///< the menu's music

    Ref<AudioSource> asForButtons;
    std::vector<Ref<AudioSource>> asForAnySFX;  ///< grows when all are busy
    Ref<AudioLibrarySO> currentAudioLibrary;

    /// Takes over the saved switches and starts the menu's music and the welcome message that a grown-up recorded.
    void Initialize();
    /// The player's record has been replaced by another one.
    void FollowSwitches();

    void PlayBackgroundMusic(const AudioClip& clip, bool isLoop);
    void StopBgMusic();
    void SetMusicVolume(float value);

    void PlayButtonSound(int index);
    void PlayButtonSound();
    void PlayButtonSound(const AudioClip& clip);

    /// With `canPlaySameAudio` the clip may overlap itself.
    void PlaySfxSound(const AudioClip& audio, bool isLoop = false, bool canPlaySameAudio = false, float delay = 0);
    /// By its id in the current library.
    void PlaySfxSound(const std::string& audioID);
    void PlayGameCompleteSound();
    void StopSfx(const AudioClip& clip);
    /// Silences all effects; those that are asked for in the next half second are not heard either.
    void StopAllSfxAndButtonSound();

    // Sources that belong to the caller
    void PlaySFX(Ref<AudioSource> source);
    void PlaySFX(Ref<AudioSource> source, const AudioClip& clip);
    void StopSfx(Ref<AudioSource> source);

    void ToggleSound();
    void ToggleMusic();
    void SetAudioLibrary(Ref<AudioLibrarySO> library) { currentAudioLibrary = library; }
    void ResetAudioLibrary() { currentAudioLibrary = nullptr; }

    void created() override;

private:
    void playWelcomeMessage();
    bool isHeard(const AudioClip& clip) const;
    Ref<AudioSource> freeSource();
    Ref<AudioSource> addSource();
    void openSources();

    bool isSoundOn = true, isMusicOn = true;
    float musicVolume = 1;
};

struct PlayOptions {
    bool loops = false;     ///< until `hush`
    bool overlaps = false;  ///< may sound several times at once; otherwise it is left out while it is still heard
    float delay = 0;        ///< in seconds
};

/// `play(pop)`, `play(engine, {.loops = true})`: how all scenes play their sounds.
void play(const AudioClip& clip, PlayOptions options = {});
/// Ends all that plays this sound.
void hush(const AudioClip& clip);
