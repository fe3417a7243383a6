#include "engine/recording.h"

#include <SDL.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <condition_variable>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <list>
#include <mutex>
#include <string>
#include <thread>

#include "engine/content.h"
#include "engine/log.h"

namespace {

/// So many samples stay in memory, though nobody plays them: 24 MB.
constexpr size_t keptSamples = 12 << 20;

/// An open Ogg Vorbis file, several channels mixed to one.
class OggFile {
public:
    OggFile(std::string name, std::unique_ptr<std::istream> from) : name(std::move(name)), stream(std::move(from)) {
        isOpen = stream && ov_open_callbacks(stream.get(), &file, nullptr, 0, {read, seek, nullptr, tell}) == 0;
        constexpr ogg_int64_t longest = 3600 * 48000;  // an hour; a damaged one can promise more than any memory holds
        if (isOpen &&
            (ov_streams(&file) != 1 || ov_pcm_total(&file, -1) <= 2 * surrounding() || ov_pcm_total(&file, -1) > longest))
            close();
    }
    ~OggFile() { close(); }
    OggFile(const OggFile&) = delete;
    explicit operator bool() const { return isOpen; }
    int rate() { return static_cast<int>(ov_info(&file, -1)->rate); }
    size_t count() { return static_cast<size_t>(ov_pcm_total(&file, -1) - 2 * surrounding()); }
    float spread() { return tag("SPREAD"); }
    bool isLoop() { return surrounding() > 0; }

    /// The next few samples. What a damaged file lacks stays silent. False when there is no more.
    bool readInto(Samples& samples) {
        if (!isOpen) {
            finish(samples, samples.values.size());
            return tellDamage() && false;
        }
        // Asked again after a failure, the library divides by zero.
        bool canGoOn = before.size() >= static_cast<size_t>(surrounding()) || readBefore();
        size_t at = samples.ready, size = samples.values.size();
        long got = canGoOn ? next(4096) : 0;
        if (got == OV_HOLE) return tellDamage();
        if (got <= 0) {
            if (at < size) tellDamage();
            finish(samples, size);
            return false;
        }
        size_t end = std::min(size, at + piece.size());
        for (size_t i = at; i < end; i++) samples.values[i] = static_cast<int16_t>(aroundSeam(i, size, piece[i - at]) * 32767);
        finish(samples, end);
        return end < size;
    }

private:
    static size_t read(void* to, size_t size, size_t count, void* from) {
        auto& in = *static_cast<std::istream*>(from);
        in.read(static_cast<char*>(to), static_cast<std::streamsize>(size * count));
        return static_cast<size_t>(in.gcount()) / size;
    }
    static int seek(void* from, ogg_int64_t offset, int whence) {
        auto& in = *static_cast<std::istream*>(from);
        in.clear();
        in.seekg(offset, whence == SEEK_SET ? std::ios::beg : whence == SEEK_CUR ? std::ios::cur : std::ios::end);
        return in ? 0 : -1;
    }
    static long tell(void* from) { return static_cast<std::istream*>(from)->tellg(); }

    float tag(const char* name) {
        const char* text = vorbis_comment_query(ov_comment(&file, -1), name, 0);
        return text ? std::strtof(text, nullptr) : 0;
    }
    /// Loops are coded with a piece of themselves on both sides, which is not to be heard.
    ogg_int64_t surrounding() { return std::clamp(static_cast<int>(tag("SURROUNDING")), 0, 1 << 16); }

    /// Reads the next piece, several channels mixed to one.
    long next(int most) {
        float** channels = nullptr;
        int section = 0, width = ov_info(&file, -1)->channels;
        long got = ov_read_float(&file, &channels, most, &section);
        piece.assign(static_cast<size_t>(std::max(0L, got)), 0);
        for (size_t i = 0; i < piece.size(); i++) {
            for (int c = 0; c < width; c++) piece[i] += channels[c][i] / static_cast<float>(width);
            piece[i] = std::clamp(piece[i], -1.f, 1.f);
        }
        return got;
    }
    bool readBefore() {
        long got = 1;
        while (before.size() < static_cast<size_t>(surrounding()) && got > 0) {
            got = next(static_cast<int>(surrounding() - before.size()));
            before.insert(before.end(), piece.begin(), piece.end());
        }
        before.resize(static_cast<size_t>(surrounding()));
        return got >= 0 || got == OV_HOLE;
    }
    /// Coding changes the two ends of a loop a little differently. The end turns into what was coded before the start.
    float aroundSeam(size_t i, size_t size, float value) const {
        if (i + before.size() < size || before.size() > size) return value;
        size_t at = i + before.size() - size;
        return value + (before[at] - value) * static_cast<float>(at + 1) / static_cast<float>(before.size());
    }

    static void finish(Samples& samples, size_t ready) {
        samples.ready = ready;
        samples.ready.notify_all();
    }
    bool tellDamage() {
        if (!isDamaged) log("the sound " + name + " is damaged");
        return isDamaged = true;
    }
    void close() {
        if (isOpen) ov_clear(&file);
        isOpen = false;
    }

    OggVorbis_File file{};
    std::string name;
    std::unique_ptr<std::istream> stream;
    std::vector<float> before, piece;
    bool isOpen = false, isDamaged = false;
};

/// Reads files behind the game's back, a piece at a time, and always the one that was asked for last: a tap is heard at
/// once, though the music has just begun to load.
class RecordingReader {
public:
    void add(std::unique_ptr<OggFile> file, std::shared_ptr<Samples> samples) {
        {
            std::lock_guard guard(mutex);
            jobs.push_back({std::move(file), std::move(samples)});
        }
        hasWork.notify_one();
    }

private:
    struct Job {
        std::unique_ptr<OggFile> file;
        std::shared_ptr<Samples> samples;
    };

    void work(const std::stop_token& stop) {
        std::unique_lock lock(mutex);
        while (hasWork.wait(lock, stop, [&] { return !jobs.empty(); })) {
            auto job = std::prev(jobs.end());
            lock.unlock();
            bool goesOn = job->file->readInto(*job->samples);
            lock.lock();
            if (!goesOn) jobs.erase(job);
            if (stop.stop_requested()) return;
        }
    }

    std::mutex mutex;
    std::condition_variable_any hasWork;
    std::list<Job> jobs;
    std::jthread thread{[this](const std::stop_token& stop) { work(stop); }};
};

/// Recordings whose samples came from a file and are still in memory.
std::vector<std::weak_ptr<Recording>>& loaded() {
    static std::vector<std::weak_ptr<Recording>> all;
    return all;
}

std::shared_ptr<Recording> readWav(const std::filesystem::path& file) {
    SDL_AudioSpec spec;
    Uint8* bytes = nullptr;
    Uint32 size = 0;
    if (!SDL_LoadWAV(file.c_str(), &spec, &bytes, &size)) return nullptr;
    SDL_AudioCVT convert;
    std::vector<float> samples;
    if (size > 0 && SDL_BuildAudioCVT(&convert, spec.format, spec.channels, spec.freq, AUDIO_F32SYS, 1, spec.freq) >= 0) {
        std::vector<Uint8> buffer(static_cast<size_t>(size) * static_cast<size_t>(convert.len_mult));
        std::memcpy(buffer.data(), bytes, size);
        convert.buf = buffer.data();
        convert.len = convert.len_cvt = static_cast<int>(size);
        if (!convert.needed || SDL_ConvertAudio(&convert) == 0) {
            samples.resize(static_cast<size_t>(convert.len_cvt) / sizeof(float));
            std::memcpy(samples.data(), buffer.data(), samples.size() * sizeof(float));
        }
    }
    SDL_FreeWAV(bytes);
    return samples.empty() ? nullptr : Recording::of(samples, spec.freq);
}

}  // namespace

std::shared_ptr<Recording> Recording::open(const std::string& file) {
    std::filesystem::path path = file;
    std::string ending = path.extension().string(), name = path.filename().string();
    std::ranges::transform(ending, ending.begin(), [](char c) { return static_cast<char>(std::tolower(c)); });
    if (ending != ".wav") return from(name, [path] { return std::make_unique<std::ifstream>(path, std::ios::binary); });
    auto recording = readWav(path);
    if (!recording) log("the sound " + name + " is missing or damaged");
    return recording;
}

std::string Recording::name() const { return std::filesystem::path(file).stem().string(); }

std::shared_ptr<Recording> Recording::fromContent(const std::string& path) {
    return from(path, [path] { return openContent(path); });
}

std::shared_ptr<Recording> Recording::from(const std::string& name, Source source) {
    OggFile ogg(name, source());
    if (!ogg) {
        log("the sound " + name + " is missing or damaged");
        return nullptr;
    }
    auto recording = std::make_shared<Recording>();
    recording->file = name;
    recording->source = std::move(source);
    recording->rate = ogg.rate();
    recording->count = ogg.count();
    recording->spread = ogg.spread();
    recording->isLoop = ogg.isLoop();
    return recording;
}

std::shared_ptr<Recording> Recording::of(const std::vector<float>& samples, int rate) {
    auto recording = std::make_shared<Recording>();
    recording->rate = rate;
    recording->count = samples.size();
    recording->known = std::make_shared<Samples>(samples.size());
    std::ranges::transform(samples, recording->known->values.begin(),
                           [](float value) { return static_cast<int16_t>(std::clamp(value, -1.f, 1.f) * 32767); });
    recording->known->ready = samples.size();
    return recording;
}

std::shared_ptr<Recording> Recording::filling(std::shared_ptr<Samples> samples, int rate) {
    auto recording = std::make_shared<Recording>();
    recording->rate = rate;
    recording->count = samples->values.size();
    recording->known = std::move(samples);
    recording->isFilling = true;
    return recording;
}

std::shared_ptr<const Samples> Recording::samples() {
    static uint64_t uses = 0;
    lastUse = ++uses;
    if (!known) {
        makeRoom(count);
        known = std::make_shared<Samples>(count);
        loaded().push_back(weak_from_this());
        static RecordingReader reader;
        reader.add(std::make_unique<OggFile>(file, source()), known);
    }
    return known;
}

void Recording::makeRoom(size_t needed) {
    std::vector<std::shared_ptr<Recording>> all;
    for (auto& one : loaded())
        if (auto recording = one.lock(); recording && recording->known) all.push_back(recording);
    std::ranges::sort(all, std::greater(), &Recording::lastUse);
    loaded().clear();
    for (auto& one : all) {
        needed += one->count;
        if (needed > keptSamples && one->known.use_count() == 1)
            one->known = nullptr;
        else
            loaded().push_back(one);
    }
}
