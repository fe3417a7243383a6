#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/fields.h"

enum class SoundGroup { music, effects, speech };

/// A sound by its name: `pop`, `menu`, `dara-hello`, `piano-60`, and `words/red` in the language in force. Light to pass
/// around; nothing is read before it is needed.
class AudioClip {
public:
    AudioClip() = default;
    AudioClip(std::string_view name);
    AudioClip(const std::string& name) : AudioClip(std::string_view(name)) {}
    AudioClip(const char* name) : AudioClip(std::string_view(name)) {}
    /// Ogg Vorbis or WAV from the child's device. A missing or damaged file is logged and gives an empty clip.
    static AudioClip fromFile(const std::string& file, SoundGroup group = SoundGroup::effects);
    static AudioClip fromSamples(const std::vector<float>& samples, int rate = 44100);

    explicit operator bool() const { return sound != nullptr; }
    bool operator==(const AudioClip&) const = default;
    const std::string& name() const;
    /// In seconds; of a sound with variants, the first. 0 if there is no such sound.
    float length() const;
    /// Whether the content has a sound of this name.
    bool exists() const;

    struct Sound;

private:
    friend class Mixer;
    std::shared_ptr<Sound> sound;
};
template <>
struct FieldType<AudioClip> {
    static void read(const FieldReader& from, AudioClip& to);
};

/// The language of all `words/`, by the name of its folder: `english`, `deutsch`. English stands in for words it lacks.
void setSpokenLanguage(const std::string& language);

struct Playing {
    float volume = 1;
    float pitch = 1;  ///< times the speed
    bool isLooping = false;
    float delay = 0;                  ///< seconds until it starts
    float fadeIn = 0;                 ///< seconds until it is as loud as it should be
    std::optional<SoundGroup> group;  ///< by default words belong to theirs, and all else to the effects
};

/// A sound that was started. It can be asked and told things long after its end; then nothing happens.
class Voice {
public:
    /// False once it has ended or was stopped.
    explicit operator bool() const { return slot() != nullptr; }
    /// Heard, or still waiting for its delay. Not while it is paused.
    bool isPlaying() const;
    void stop() const;
    void pause() const;
    void resume() const;
    /// Seconds from the start of the clip; 0 when it has ended.
    float position() const;
    void setPosition(float seconds) const;
    void setPitch(float pitch) const;
    void setLooping(bool isLooping) const;
    /// At once, or slowly over some seconds.
    void setVolume(float volume, float seconds = 0) const;
    /// Grows silent over some seconds and ends.
    void fadeOut(float seconds) const;

    struct Slot;

private:
    friend class Mixer;
    Slot* slot() const;
    int index = -1;
    uint32_t number = 0;
};

/// Plays all sounds. With an open sound device they follow its time; without one they follow the game's frames, unheard.
class Mixer {
public:
    ~Mixer() { close(); }
    /// False, with a line in the log, if there is no device; then all goes on in silence.
    bool open();
    void close();
    /// Holds everything while the app is in the background.
    void setPaused(bool isPaused);

    /// An empty clip is silent, and so is one that does not exist, with a line in the log. Of variants it never takes the
    /// same one twice in a row.
    Voice play(const AudioClip& clip, const Playing& how = {});
    /// Reads a clip behind the game's back, so that it answers at once later. Clips in the fields of a scene are read so.
    void preload(const AudioClip& clip);
    /// There is one piece of music at a time; the one before it fades away.
    Voice playMusic(const AudioClip& clip, bool isLooping = true);
    Voice music() const { return musicVoice; }
    void stopMusic();
    void stopAll();

    /// While a word is heard, music and effects are lower than that.
    void setVolume(SoundGroup group, float volume);
    void setMuted(SoundGroup group, bool isMuted);

    /// Lets time pass without a device and returns what would have been heard, 44,100 samples a second. The same calls
    /// give the same samples.
    std::vector<float> advance(float seconds);
    /// Without a device, is handed what would have been heard in each frame, 735 samples; none ends that.
    void setRecorder(std::function<void(const std::vector<float>&)> recorder);
    /// Is told of every clip that starts; none ends that.
    void setListener(std::function<void(const AudioClip&)> listener);
    /// Silence, and everything as in a new program, for the next test.
    void reset();

private:
    Voice musicVoice;
};
extern Mixer mixer;

/// 16 bits, one channel. False, with a line in the log, if it cannot be written; the old file then stays as it was.
bool writeWav(const std::string& file, const std::vector<float>& samples, int rate = 44100);
