/*
 * Measures how loud a mono signal is, in several ways, and brings sounds to the loudness of their
 * kind. Each measurement feeds a fresh libebur128 meter, so none depends on an earlier one.
 * `evened` puts them together: it measures, scales the whole signal by one gain, and calls `press`
 * only if the true peak is then still above the ceiling.
 */
#include "tools/workshop/sounds/loudness.h"

#include <ebur128.h>

#include <algorithm>
#include <deque>
#include <map>
#include <memory>
#include <numbers>
#include <stdexcept>

namespace {

struct ForgetMeter {
    void operator()(ebur128_state* state) const { ebur128_destroy(&state); }
};
using Meter = std::unique_ptr<ebur128_state, ForgetMeter>;

Meter meter(int mode) {
    Meter made(ebur128_init(1, sampleRate, mode));
    if (!made) throw std::runtime_error("the loudness meter does not start");
    return made;
}

// In dB; `evened` lets peaks go up to 5 dB above it before they are pressed.
constexpr double ceiling = -4;

/// The largest value within `reach` samples of each.
Signal highestAround(const Signal& signal, long reach) {
    Signal result(signal.size());
    std::deque<long> falling;  // places of values that may still be the largest
    auto length = static_cast<long>(signal.size());
    auto at = [&](long i) { return std::abs(signal[static_cast<size_t>(i)]); };
    // Runs `reach` places past the end, because the result for a place is known only when its
    // whole right side has been seen: at i = 500 with a reach of 200, place 300 gets the largest
    // of 100 to 500.
    for (long i = 0; i < length + reach; i++) {
        if (i < length) {
            while (!falling.empty() && at(falling.back()) <= at(i)) falling.pop_back();
            // Smaller values before this one were dropped, as they leave the window sooner and
            // can't be the largest again. So the values fall from front to back, and the front is
            // the largest.
            falling.push_back(i);
        }
        if (i < reach) continue;
        while (falling.front() < i - 2 * reach) falling.pop_front();
        result[static_cast<size_t>(i - reach)] = at(falling.front());
    }
    return result;
}

/// Presses peaks down to the ceiling with a gain that moves within 5 ms.
void press(Signal& signal) {
    constexpr long reach = 100;
    double limit = fromDb(ceiling);
    // Looks twice as far as the window is wide to each side. Every gain averaged at a peak thus
    // already knows that peak: at twice the limit, none of them is above 0.5. The weights of the
    // window add up to 1, so quiet stretches keep their level.
    Signal around = highestAround(signal, 2 * reach), window(2 * reach + 1);
    for (size_t i = 0; i < window.size(); i++)
        window[i] = (1 - std::cos(2 * std::numbers::pi * static_cast<double>(i) / (2 * reach))) / (2 * reach);
    auto length = static_cast<long>(signal.size());
    for (long i = 0; i < length; i++) {
        double gain = 0;
        for (long w = -reach; w <= reach; w++) {
            double peak = around[static_cast<size_t>(std::clamp(i + w, 0L, length - 1))];
            gain += window[static_cast<size_t>(w + reach)] * limit / std::max(peak, limit);
        }
        signal[static_cast<size_t>(i)] *= gain;
    }
}

}  // namespace

double wholeLoudness(const Signal& signal) {
    Meter state = meter(EBUR128_MODE_I);
    ebur128_add_frames_double(state.get(), signal.data(), signal.size());
    double lufs = -70;
    ebur128_loudness_global(state.get(), &lufs);
    // The library gives minus infinity for silence; -70 takes its place.
    return std::max(lufs, -70.);
}

double burstLoudness(const Signal& signal) {
    constexpr size_t block = sampleRate / 10, step = block / 4;
    // With silence on both sides, so that a short sound lies whole in one of the blocks.
    Signal padded(block);
    padded.insert(padded.end(), signal.begin(), signal.end());
    // Cut to whole steps, since the loop below reads a full step each time.
    padded.resize((padded.size() + block) / step * step);
    Meter state = meter(EBUR128_MODE_M);
    double loudest = -70;
    for (size_t at = 0; at < padded.size(); at += step) {
        ebur128_add_frames_double(state.get(), padded.data() + at, step);
        double lufs = -70;
        ebur128_loudness_window(state.get(), 100, &lufs);
        loudest = std::max(loudest, lufs);
    }
    return loudest;
}

double evenLoudness(const Signal& signal) {
    if (signal.empty()) return -70;
    Meter state = meter(EBUR128_MODE_M);
    // The meter's window can't be shorter than 400 ms, but the question below may be: a sound of
    // 250 ms is measured over 250. The window is set before the samples go in, as changing it
    // drops what the meter holds.
    unsigned long length = std::max<size_t>(400, signal.size() * 1000 / sampleRate);
    ebur128_set_max_window(state.get(), length);
    ebur128_add_frames_double(state.get(), signal.data(), signal.size());
    double lufs = -70;
    ebur128_loudness_window(state.get(), signal.size() * 1000 / sampleRate, &lufs);
    return std::max(lufs, -70.);
}

LoudMoment loudestMoment(const Signal& signal) {
    constexpr size_t step = sampleRate / 10;
    Meter state = meter(EBUR128_MODE_M);
    LoudMoment loudest;
    for (size_t at = 0; at + step <= signal.size(); at += step) {
        ebur128_add_frames_double(state.get(), signal.data() + at, step);
        double lufs = -70;
        ebur128_loudness_momentary(state.get(), &lufs);
        // The window ends at the samples just added, so it began 0.4 s before: after 1 s it began
        // at 0.6. For a sound that is loudest at once, this is below 0.
        if (lufs > loudest.loudness) loudest = {static_cast<double>(at + step) / sampleRate - 0.4, lufs};
    }
    return loudest;
}

double truePeak(const Signal& signal) {
    Meter state = meter(EBUR128_MODE_TRUE_PEAK);
    Signal padded = signal;
    // Silence behind the signal lets the filter that finds values between samples give out the
    // last ones.
    padded.resize(signal.size() + 100);
    ebur128_add_frames_double(state.get(), padded.data(), padded.size());
    double peak = 0;
    ebur128_true_peak(state.get(), 0, &peak);
    return toDb(peak);
}

Signal evened(Signal signal, const std::string& kind, double level) {
    static const std::map<std::string, double> levels{{"words", -16},   {"voices", -18}, {"notes", -18}, {"effects", -20},
                                                      {"jingles", -20}, {"music", -27},  {"loops", -30}};
    double now = kind == "music" ? wholeLoudness(signal) : burstLoudness(signal);
    // Peaks limit the gain, so a sound may stay quieter than its kind. An effect at -32 with a
    // true peak of -6 lacks 12 dB but gets 7: its peak is then at 1, and `press` takes it down by
    // 5.
    double gain = fromDb(std::min(levels.at(kind) + level - now, ceiling + 5 - truePeak(signal)));
    for (double& value : signal) value *= gain;
    if (truePeak(signal) > ceiling) press(signal);
    return signal;
}
