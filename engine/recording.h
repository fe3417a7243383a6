#pragma once
#include <algorithm>
#include <atomic>
#include <cstdint>
#include <cstdlib>
#include <functional>
#include <istream>
#include <memory>
#include <new>
#include <span>
#include <string>
#include <vector>

/// The samples of a sound. A thread of its own fills them from the front while the first of them are already heard.
struct Samples {
    std::span<int16_t> values;
    std::atomic<size_t> ready = 0;

    explicit Samples(size_t count)
        : memory(static_cast<int16_t*>(std::calloc(std::max<size_t>(count, 1), sizeof(int16_t))), std::free) {
        if (!memory) throw std::bad_alloc();
        values = {memory.get(), count};
    }
    void waitForAll() const {
        for (size_t known; (known = ready) < values.size();) ready.wait(known);
    }

private:
    /// The system hands it out as it is filled, since a film may promise an hour that never comes.
    std::unique_ptr<int16_t[], void (*)(void*)> memory;
};

/// One sound file, or samples that the app made. The file's length is known at once, its samples are read when needed.
class Recording : public std::enable_shared_from_this<Recording> {
public:
    /// Ogg Vorbis or WAV. A missing or damaged file is logged and gives none.
    static std::shared_ptr<Recording> open(const std::string& file);
    /// The same for Ogg Vorbis in the content, by its path there.
    static std::shared_ptr<Recording> fromContent(const std::string& path);
    static std::shared_ptr<Recording> of(const std::vector<float>& samples, int rate);
    /// Samples that somebody else fills. Who plays them waits for them, also without a sound device.
    static std::shared_ptr<Recording> filling(std::shared_ptr<Samples> samples, int rate);

    int rate = 44100;
    size_t count = 0;
    /// By how many percent its speed may differ each time, so that a hundred steps do not sound like one.
    float spread = 0;
    bool isFilling = false;
    bool isLoop = false;  ///< goes round without a seam
    /// That of its file, `pop-3` or `red`; none of samples that the app made.
    std::string name() const;
    float length() const { return static_cast<float>(count) / static_cast<float>(rate); }

    /// Starts to read the file if that has not happened yet. What has not been asked for in a long time is forgotten.
    std::shared_ptr<const Samples> samples();

private:
    /// Forgets what has not been used for the longest time.
    static void makeRoom(size_t needed);

    using Source = std::function<std::unique_ptr<std::istream>()>;
    static std::shared_ptr<Recording> from(const std::string& name, Source source);

    std::string file;
    Source source;
    std::shared_ptr<Samples> known;
    uint64_t lastUse = 0;
};
