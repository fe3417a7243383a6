#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <iomanip>
#include <sstream>

#include "engine/common_play.h"
#include "engine/ear.h"

namespace {

class Ear {
public:
    static Ear* listening() {
        static auto ear = std::getenv("EAR") ? std::make_unique<Ear>(std::getenv("EAR")) : nullptr;
        return ear.get();
    }
    explicit Ear(const std::string& file) : notes(file + ".txt"), sound(file + ".wav", std::ios::binary) { writeHeader(); }

    void beginPlay() {
        begun = samples;
        auto test = testing::UnitTest::GetInstance()->current_test_info();
        note("begin", test->test_suite_name() + std::string(".") + test->name());
        setEar([this](const Heard& heard) {
            for (auto& one : heard.starts) noteStart(one);
            hear(heard);
        });
    }
    void endPlay() {
        note("end", activeScene());
        writeHeader();
    }
    void note(const std::string& what, const std::string& more, double later = 0) {
        notes << std::fixed << std::setprecision(2) << static_cast<double>(samples) / rate + later << " " << what << " " << more
              << std::endl;
    }

private:
    static constexpr int rate = 44100, frameSize = 4;
    static constexpr size_t longestPlay = 900 * rate;

    void noteStart(const Heard::Start& one) {
        static constexpr const char* groups[] = {"music", "effect", "word"};
        std::ostringstream more;
        more << one.recording << " " << one.seconds << (one.isLooping ? " loops" : "");
        note(groups[static_cast<int>(one.group)], more.str(), one.delay);
    }
    void hear(const Heard& heard) {
        for (size_t i = 0; i < heard.samples.size(); i++)
            for (float side : {heard.words[i], heard.samples[i] - heard.words[i]})
                write(static_cast<int>(std::clamp(side, -1.f, 1.f) * 32767), 2);
        samples += heard.samples.size();
        if (samples - begun > longestPlay) throw std::runtime_error("a quarter of an hour was heard, and the play does not end");
    }
    void writeHeader() {
        auto size = static_cast<int>(samples * frameSize);
        sound.seekp(0);
        sound << "RIFF", write(36 + size, 4);
        sound << "WAVEfmt ", write(16, 4), write(1, 2), write(2, 2), write(rate, 4), write(rate * frameSize, 4);
        write(frameSize, 2), write(16, 2);
        sound << "data", write(size, 4);
        sound.seekp(0, std::ios::end).flush();
    }
    void write(int value, int bytes) {
        for (int i = 0; i < bytes; i++) sound.put(static_cast<char>(value >> 8 * i));
    }

    std::ofstream notes, sound;
    size_t samples = 0, begun = 0;
};

}  // namespace

void playing::beginListening() {
    if (auto ear = Ear::listening()) ear->beginPlay();
}
void playing::endListening() {
    if (auto ear = Ear::listening()) ear->endPlay();
}
void playing::noteForEar(const std::string& what, const std::string& more) {
    if (auto ear = Ear::listening()) ear->note(what, more);
}
