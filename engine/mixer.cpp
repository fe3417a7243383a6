#include <SDL.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <random>
#include <unordered_map>

#include "engine/audio_clip.h"
#include "engine/ear.h"
#include "engine/game.h"
#include "engine/in_step.h"
#include "engine/log.h"

namespace {

constexpr int rate = 44100;
/// All decisions fall once in so many samples, 1.5 ms, and gains glide in between: nothing ever clicks.
constexpr int blockSize = 64;
constexpr float blockSeconds = static_cast<float>(blockSize) / rate;
constexpr int deviceBuffer = 512;

/// How loud all else stays while somebody speaks, in the order of the groups: -9, -14 and 0 dB.
constexpr std::array<float, 3> besideWords{0.35f, 0.2f, 1};
constexpr float stepBack = 0.03f, comeBack = 0.3f;  // seconds from loud to silent and back
constexpr float interruption = 0.06f;               // the same for a word when the next one begins
constexpr float loopEnd = 0.2f;                     // the same at the end of a loop that is played once
constexpr float musicFade = 0.5f;

using Block = std::array<float, blockSize>;

float approach(float from, float to, float step) { return from < to ? std::min(to, from + step) : std::max(to, from - step); }

}  // namespace

/// One sound that plays. The game hands it over by `state` and takes it back when it has ended; meanwhile they talk by
/// the atomic fields alone.
struct Voice::Slot {
    enum State { isFree, isActive, hasEnded };
    std::atomic<State> state = isFree;
    uint32_t number = 0;  ///< tells the game's handles whether it is still their sound

    // What the game wants
    std::atomic<float> volume = 1;
    std::atomic<float> pace = 0;  ///< how fast the volume gets there, per second
    std::atomic<float> pitch = 1;
    std::atomic<bool> isLooping = false, isPaused = false, isStopping = false, endsInSilence = false;
    std::atomic<double> jump = -1;  ///< the sample to go on from

    // What the mixer tells
    std::atomic<double> place = 0;
    std::atomic<float> loudness = 1;

    // Set before it starts
    std::shared_ptr<Recording> recording;
    std::shared_ptr<const Samples> samples;
    SoundGroup group = SoundGroup::effects;
    double speed = 1;
    std::optional<double> since;  ///< the sample of the whole in which it began, if it stays in step

    // The mixer's own
    double wait = 0;   ///< samples until it starts
    float opened = 0;  ///< from silent to heard at starts, stops, pauses and jumps
    float gain = 0;
    bool isInterrupted = false;

    bool isSpeaking() const { return state == isActive && group == SoundGroup::speech && !isPaused && !isStopping && wait <= 0; }
    bool beginsToSpeak() const { return isSpeaking() && place == 0 && opened == 0 && !isInterrupted; }
    void mixInto(Block* block, float groupLevel, double now);

private:
    void add(Block& block, int length, float gainTo, double step) const;
    bool endsNow();
};

/// True when it is silent and has to end or to wait.
bool Voice::Slot::endsNow() {
    if ((isStopping || isInterrupted) && (opened == 0 || wait > 0)) {
        state = hasEnded;
        return true;
    }
    if (isPaused && opened == 0) return true;
    if (wait > 0) {
        wait -= blockSize;
        return true;
    }
    return false;
}

void Voice::Slot::mixInto(Block* block, float groupLevel, double now) {
    if (double to = jump; to >= 0 && opened == 0) {
        place = to;
        jump.compare_exchange_strong(to, -1);
    }
    if (endsNow()) return;

    auto count = static_cast<double>(recording->count);
    double step = speed * pitch;
    if (since && opened == 0) place = std::fmod((now - *since) * step, count);
    double at = place, left = (count - at) / step;
    bool ends = !isLooping && left <= blockSize;
    if (samples) {
        size_t needed = std::min(recording->count, static_cast<size_t>(at + blockSize * step) + 3);
        if (samples->ready < needed) {
            opened = gain = 0;  // nothing is heard, so it can end, pause or jump at once
            return;
        }
    }

    bool isClosing = isStopping || isPaused || jump >= 0;
    if (isClosing)
        opened = std::max(0.f, opened - 1 / 8.f);
    else if (isInterrupted)
        opened = std::max(0.f, opened - blockSeconds / interruption);
    else
        opened = std::min(1.f, opened + 1 / 2.f);
    loudness = approach(loudness, volume, pace * blockSeconds);
    float gainTo = opened * loudness * groupLevel;
    // A recording may break off while it is loud, and a loop always does.
    float ending = recording->isLoop ? loopEnd * rate : 2 * blockSize;
    if (!isLooping) gainTo *= std::clamp(static_cast<float>(left - blockSize) / ending, 0.f, 1.f);

    if (block) add(*block, ends ? std::max(0, static_cast<int>(std::ceil(left))) : blockSize, gainTo, step);
    gain = gainTo;
    at += blockSize * step;
    place = isLooping ? std::fmod(at, count) : std::min(at, count);
    if (ends || (endsInSilence && loudness == 0)) state = hasEnded;
}

void Voice::Slot::add(Block& block, int length, float gainTo, double step) const {
    auto count = static_cast<int64_t>(recording->count), ready = static_cast<int64_t>(samples->ready);
    const int16_t* values = samples->values.data();
    auto value = [&](int64_t i) {
        if (isLooping) i = (i + count) % count;
        return i >= 0 && i < ready ? static_cast<float>(values[i]) : 0.f;
    };
    double at = place;
    for (int i = 0; i < length; i++, at += step) {
        auto whole = static_cast<int64_t>(at);
        auto part = static_cast<float>(at - static_cast<double>(whole));
        float a, b, c, d;
        if (whole > 0 && whole + 2 < ready)
            a = values[whole - 1], b = values[whole], c = values[whole + 1], d = values[whole + 2];
        else
            a = value(whole - 1), b = value(whole), c = value(whole + 1), d = value(whole + 2);
        // A cubic curve through the two samples around the place, with the slopes of their neighbours.
        float between = b + part * (c - a + part * (2 * a - 5 * b + 4 * c - d + part * (3 * (b - c) + d - a))) / 2;
        float share = static_cast<float>(i + 1) / static_cast<float>(length);
        block[static_cast<size_t>(i)] += between / 32768 * (gain + (gainTo - gain) * share);
    }
}

namespace {

using Slot = Voice::Slot;

/// Turns the whole down where many sounds at once would be too loud. It sees each block before that is heard, so the gain
/// is always down in time.
class Limiter {
public:
    /// `words` is the share of the whole that is speech.
    void pass(Block& whole, Block& words) {
        float next = std::min(gainFor(held), gainFor(whole));
        next = std::min(next, gain + blockSeconds / 0.2f);
        for (size_t i = 0; i < blockSize; i++) {
            float here = gain + (next - gain) * static_cast<float>(i + 1) / blockSize;
            held[i] *= here;
            heldWords[i] *= here;
        }
        gain = next;
        std::swap(held, whole);
        std::swap(heldWords, words);
    }

private:
    static float gainFor(const Block& block) {
        constexpr float most = 0.9f;
        float peak = most;
        for (float value : block) peak = std::max(peak, std::abs(value));
        return most / peak;
    }
    Block held{}, heldWords{};
    float gain = 1;
};

struct GroupLevel {
    std::atomic<float> volume = 1;
    std::atomic<bool> isMuted = false;
    float level = 1, opened = 1;
};

/// What the sound device calls, or the game's frames in its place. It neither waits nor allocates.
class Sum {
public:
    std::array<Slot, 128> slots;
    std::array<GroupLevel, 3> groups;
    std::atomic<double> now = 0;  ///< the sample that the next block begins with

    /// Without `out`, only time passes. `wordsOut` gets the share that is speech.
    void render(float* out, int count, float* wordsOut = nullptr) {
        while (count > 0) {
            if (used == blockSize) next(out != nullptr);
            int length = std::min(count, blockSize - used);
            if (out) out = std::copy_n(block.begin() + used, length, out);
            if (wordsOut) wordsOut = std::copy_n(words.begin() + used, length, wordsOut);
            used += length;
            count -= length;
        }
    }
    void reset() {
        for (Slot& slot : slots) {
            slot.state = Slot::isFree;
            slot.number++;
        }
        for (GroupLevel& group : groups) {
            group.volume = 1;
            group.isMuted = false;
            group.level = group.opened = 1;
        }
        now = 0;
        block = words = {};
        used = blockSize;
        limiter = {};
    }

private:
    void next(bool isWanted) {
        block = words = {};
        used = 0;
        bool isSpoken = !groups[static_cast<size_t>(SoundGroup::speech)].isMuted && std::ranges::any_of(slots, &Slot::isSpeaking);
        if (auto word = std::ranges::find_if(slots, &Slot::beginsToSpeak); word != slots.end())
            for (Slot& slot : slots)
                if (&slot != &*word && slot.isSpeaking()) slot.isInterrupted = true;
        for (size_t i = 0; i < groups.size(); i++) {
            GroupLevel& group = groups[i];
            float level = group.volume;
            if (isSpoken) level *= besideWords[i];
            group.level = approach(group.level, level, blockSeconds / (level < group.level ? stepBack : comeBack));
            group.opened = approach(group.opened, group.isMuted ? 0 : 1, 1 / 8.f);
        }
        for (Slot& slot : slots)
            if (slot.state == Slot::isActive) {
                Block& lane = slot.group == SoundGroup::speech ? words : block;
                const GroupLevel& group = groups[static_cast<size_t>(slot.group)];
                slot.mixInto(isWanted ? &lane : nullptr, group.level * group.opened, now);
            }
        std::ranges::transform(block, words, block.begin(), std::plus());
        now = now + blockSize;
        limiter.pass(block, words);
    }

    Block block{}, words{};
    int used = blockSize;
    Limiter limiter;
};

Sum sum;
SDL_AudioDeviceID device = 0;
std::function<void(const AudioClip&)> clipListener;
std::function<void(const std::vector<float>&)> recorder;
std::function<void(const Heard&)> ear;
std::vector<Heard::Start> starts;  ///< of this frame, while there is an ear
uint64_t lastSoundFrame = 0;
std::optional<double> commonStart;  ///< of the voices that begin now
double commonBar = 0;               ///< samples that their loops last whole times
/// Its own chance, so that a sound more or less changes no game.
std::minstd_rand chance;
std::unordered_map<const AudioClip::Sound*, size_t> lastVariants;

float chanceFrom(float from, float to) { return from + (to - from) * static_cast<float>(chance() % 10001) / 10000; }

Recording& variantOf(const AudioClip::Sound& sound, const std::vector<std::shared_ptr<Recording>>& variants) {
    if (variants.size() == 1) return *variants[0];
    auto [last, isNew] = lastVariants.try_emplace(&sound, chance() % variants.size());
    if (!isNew) last->second = (last->second + 1 + chance() % (variants.size() - 1)) % variants.size();
    return *variants[last->second];
}

void readActive(bool isWaiting) {
    for (Slot& slot : sum.slots) {
        if (slot.state != Slot::isActive) continue;
        slot.samples = slot.recording->samples();
        if (isWaiting && !slot.recording->isFilling) slot.samples->waitForAll();
    }
}

Slot* freeSlot() {
    Slot* found = nullptr;
    for (Slot& slot : sum.slots) {
        if (slot.state == Slot::hasEnded) {
            slot.recording = nullptr;
            slot.samples = nullptr;
            slot.state = Slot::isFree;
        }
        if (slot.state == Slot::isFree && !found) found = &slot;
    }
    return found;
}

Heard listen(float seconds) {
    auto count = static_cast<size_t>(std::lround(seconds * rate));
    Heard heard{std::vector<float>(count), std::vector<float>(count), std::exchange(starts, {})};
    if (device) return heard;
    readActive(true);
    sum.render(heard.samples.data(), static_cast<int>(count), heard.words.data());
    return heard;
}

const bool followsFrames = [] {
    game::at(game::Phase::end, [] {
        if (ear)
            ear(listen(frameLength));
        else if (recorder)
            recorder(mixer.advance(frameLength));
        else if (!device)
            sum.render(nullptr, rate / 60);
    });
    return true;
}();

}  // namespace

// ---- Voices

Voice::Slot* Voice::slot() const {
    if (index < 0) return nullptr;
    Slot& one = sum.slots[static_cast<size_t>(index)];
    return one.number == number && one.state == Slot::isActive && !one.isStopping ? &one : nullptr;
}

bool Voice::isPlaying() const { return slot() && !slot()->isPaused; }
void Voice::stop() const {
    if (Slot* one = slot()) one->isStopping = true;
}
void Voice::pause() const {
    if (Slot* one = slot()) one->isPaused = true;
}
void Voice::resume() const {
    if (Slot* one = slot()) one->isPaused = false;
}
float Voice::position() const {
    Slot* one = slot();
    if (!one) return 0;
    double coming = one->jump;
    return static_cast<float>((coming >= 0 ? coming : one->place.load()) / one->recording->rate);
}
void Voice::setPosition(float seconds) const {
    Slot* one = slot();
    if (!one) return;
    auto last = static_cast<double>(one->recording->count - 1);
    one->jump = std::clamp(static_cast<double>(seconds) * one->recording->rate, 0., last);
}
void Voice::setPitch(float pitch) const {
    if (Slot* one = slot()) one->pitch = std::max(0.01f, pitch);
}
void Voice::setLooping(bool isLooping) const {
    if (Slot* one = slot()) one->isLooping = isLooping;
}
void Voice::setVolume(float volume, float seconds) const {
    Slot* one = slot();
    if (!one) return;
    one->pace = std::abs(volume - one->loudness) / std::max(seconds, 0.01f);
    one->volume = volume;
}
void Voice::fadeOut(float seconds) const {
    Slot* one = slot();
    if (!one) return;
    setVolume(0, seconds);
    one->endsInSilence = true;
}

// ---- The mixer

Mixer mixer;

bool Mixer::open() {
    if (device) return true;
    SDL_AudioSpec wanted{};
    wanted.freq = rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 1;
    wanted.samples = deviceBuffer;
    wanted.callback = [](void*, Uint8* out, int bytes) {
        sum.render(reinterpret_cast<float*>(out), bytes / static_cast<int>(sizeof(float)));
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (!device) {
        log(std::string("there is no sound device: ") + SDL_GetError());
        return false;
    }
    readActive(false);
    SDL_PauseAudioDevice(device, 0);
    return true;
}

bool soundsFollowFrames() { return device == 0; }

void Mixer::close() {
    if (!device) return;
    SDL_CloseAudioDevice(device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    device = 0;
}

void Mixer::setPaused(bool isPaused) {
    if (device) SDL_PauseAudioDevice(device, isPaused);
}

Voice Mixer::play(const AudioClip& clip, const Playing& how) {
    if (!clip) return {};
    if (clipListener) clipListener(clip);
    auto& variants = clip.sound->variants();
    if (variants.empty()) return {};
    Slot* slot = freeSlot();
    if (!slot) {
        log("too many sounds at once for " + clip.name());
        return {};
    }
    Recording& recording = variantOf(*clip.sound, variants);
    if (how.isLooping && clip.sound->isFromContent && !recording.isLoop)
        logMistake(clip.name() + " is played as a loop, but its recipe has no loop=");
    slot->recording = recording.shared_from_this();
    slot->samples = device || recording.isFilling ? recording.samples() : nullptr;
    slot->group = how.group.value_or(clip.sound->group == SoundGroup::speech ? SoundGroup::speech : SoundGroup::effects);
    slot->speed = static_cast<double>(recording.rate) / rate * (1 + chanceFrom(-recording.spread, recording.spread) / 100);
    slot->volume = how.volume;
    slot->loudness = how.fadeIn > 0 ? 0 : how.volume;
    slot->pace = how.fadeIn > 0 ? how.volume / how.fadeIn : 0;
    slot->pitch = std::max(0.01f, how.pitch);
    slot->isLooping = how.isLooping;
    slot->isPaused = slot->isStopping = slot->endsInSilence = false;
    slot->jump = -1;
    slot->place = 0;
    slot->wait = static_cast<double>(how.delay) * rate;
    slot->since = commonStart;
    if (commonBar > 0) {
        auto length = static_cast<double>(recording.count);
        slot->speed = length / (std::max(1., std::round(length / slot->speed / commonBar)) * commonBar);
    }
    slot->opened = slot->gain = 0;
    slot->isInterrupted = false;
    slot->state = Slot::isActive;
    Voice voice;
    voice.index = static_cast<int>(slot - sum.slots.data());
    voice.number = ++slot->number;
    if (slot->group != SoundGroup::music && how.delay < 0.1f) lastSoundFrame = frameCount();
    if (ear) starts.push_back({recording.name(), slot->group, how.delay, recording.length() / how.pitch, how.isLooping});
    return voice;
}

double playedTime() { return sum.now / rate; }

InStep::InStep(double since, double bar) {
    commonStart = since * rate;
    commonBar = bar * rate;
}
InStep::~InStep() {
    commonStart.reset();
    commonBar = 0;
}

void Mixer::preload(const AudioClip& clip) {
    if (!device || !clip) return;
    auto& variants = clip.sound->variants();
    if (clip.sound->group == SoundGroup::music && variants.size() > 1) return;  // only one will play, and minutes are large
    for (auto& one : variants) one->samples();
}

Voice Mixer::playMusic(const AudioClip& clip, bool isLooping) {
    stopMusic();
    return musicVoice = play(clip, {.isLooping = isLooping, .fadeIn = musicFade / 2, .group = SoundGroup::music});
}

void Mixer::stopMusic() { musicVoice.fadeOut(musicFade); }

void Mixer::stopAll() {
    for (Slot& slot : sum.slots) slot.isStopping = true;
}

void Mixer::setVolume(SoundGroup group, float volume) { sum.groups[static_cast<size_t>(group)].volume = volume; }
void Mixer::setMuted(SoundGroup group, bool isMuted) { sum.groups[static_cast<size_t>(group)].isMuted = isMuted; }

std::vector<float> Mixer::advance(float seconds) { return listen(seconds).samples; }

void Mixer::setRecorder(std::function<void(const std::vector<float>&)> to) { recorder = std::move(to); }

uint64_t frameOfLastSound() { return lastSoundFrame; }

void setEar(std::function<void(const Heard&)> to) { ear = std::move(to); }

void Mixer::setListener(std::function<void(const AudioClip&)> to) { clipListener = std::move(to); }

void Mixer::reset() {
    close();
    sum.reset();
    clipListener = {};
    recorder = {};
    ear = {};
    starts.clear();
    lastSoundFrame = 0;
    chance.seed();
    lastVariants.clear();
    musicVoice = {};
}
