/*
 * Provides the groundwork for signals: Fourier transforms through FFTW, resampling and softening
 * built on them, ramps and cuts, and repeatable random numbers. spectrumOf and signalOf belong
 * together: with the same size one undoes the other, and with another size the signal changes its
 * rate. Plans are the one thing shared between threads and are guarded by a mutex; apart from
 * shape, which changes its argument, the signal functions return new signals.
 */
#include "tools/workshop/sounds/signal.h"

#include <fftw3.h>

#include <algorithm>
#include <bit>
#include <cmath>
#include <map>
#include <memory>
#include <mutex>
#include <numbers>
#include <numeric>

#include "engine/fingerprint.h"

namespace {

using Plan = std::shared_ptr<std::remove_pointer_t<fftw_plan>>;

/// All may use a plan, but only one thread at a time may make or delete one. Those for the usual lengths are kept; of the
/// others hardly one is wanted twice, and each takes as much memory as a sound.
Plan plan(size_t size, bool isBack) {
    // Declared before the map and so destroyed after it, since the deleter of the kept plans locks
    // it. No plan may be let go while the guard is held, or the deleter would wait for its own
    // thread.
    static std::mutex mutex;
    static std::map<std::pair<size_t, bool>, Plan> kept;
    std::lock_guard guard(mutex);
    if (auto known = kept.find({size, isBack}); known != kept.end()) return known->second;
    Signal signal(size);
    Spectrum spectrum(size / 2 + 1);
    auto values = reinterpret_cast<fftw_complex*>(spectrum.data());
    auto length = static_cast<int>(size);
    // Estimating leaves the arrays alone, and unaligned plans may be run on other arrays than
    // these two, which are gone on return.
    constexpr unsigned flags = FFTW_ESTIMATE | FFTW_UNALIGNED;
    Plan made(isBack ? fftw_plan_dft_c2r_1d(length, values, signal.data(), flags)
                     : fftw_plan_dft_r2c_1d(length, signal.data(), values, flags),
              [](fftw_plan old) {
                  std::lock_guard deleting(mutex);
                  fftw_destroy_plan(old);
              });
    if (size == fastSize(size)) kept[{size, isBack}] = made;
    return made;
}

}  // namespace

// The next power of two: 1000 gives 1024, and 1024 stays.
size_t fastSize(size_t length) { return std::bit_ceil(length); }

Spectrum spectrumOf(const Signal& signal, size_t size) {
    Signal values = signal;
    // Pads a short signal with silence and cuts a long one. Half the size plus one values are
    // enough, as the rest of a real signal's spectrum mirrors them.
    values.resize(size);
    Spectrum spectrum(size / 2 + 1);
    fftw_execute_dft_r2c(plan(size, false).get(), values.data(), reinterpret_cast<fftw_complex*>(spectrum.data()));
    return spectrum;
}

// Taken by value because FFTW overwrites the input of this transform.
Signal signalOf(Spectrum spectrum, size_t size) {
    spectrum.resize(size / 2 + 1);
    Signal signal(size);
    fftw_execute_dft_c2r(plan(size, true).get(), reinterpret_cast<fftw_complex*>(spectrum.data()), signal.data());
    // FFTW does not scale, so there and back would multiply the signal by its size.
    for (double& value : signal) value /= static_cast<double>(size);
    return signal;
}

double highest(const Signal& signal) {
    double most = 0;
    for (double value : signal) most = std::max(most, std::abs(value));
    return most;
}

Signal resampled(const Signal& signal, double rate) {
    if (rate == sampleRate) return signal;
    // A spectrum goes round: without silence behind it, the start would be heard at the end. Lengths of whole thirds of a second
    // are planned far faster than odd ones.
    auto third = static_cast<size_t>(std::lround(rate / 3));
    // Adds at least 4096 samples of silence and rounds up to whole thirds: 48000 samples at a rate
    // of 48000 become 64000.
    size_t size = (signal.size() + 4096 + third - 1) / third * third;
    auto scaled = [&](size_t length) {
        return static_cast<size_t>(std::lround(static_cast<double>(length) * sampleRate / rate));
    };
    size_t length = scaled(size);
    Signal result = signalOf(spectrumOf(signal, size), length);
    // signalOf has divided by the new length, but the spectrum was made with the old size; this
    // puts the loudness right.
    for (double& value : result) value *= static_cast<double>(length) / static_cast<double>(size);
    result.resize(scaled(signal.size()));
    return result;
}

Signal softened(const Signal& signal, double pitch, int steepness) {
    size_t size = fastSize(signal.size());
    Spectrum spectrum = spectrumOf(signal, size);
    for (size_t i = 0; i < spectrum.size(); i++) {
        double frequency = static_cast<double>(i) * sampleRate / static_cast<double>(size);
        // At the given pitch 0.71 is left. With a steepness of 2, an octave higher is divided by
        // the root of 17, down to about a quarter.
        spectrum[i] /= std::sqrt(1 + std::pow(frequency / pitch, 2 * steepness));
    }
    Signal result = signalOf(std::move(spectrum), size);
    result.resize(signal.size());
    return result;
}

void shape(Signal& signal, double rise, double fall) {
    auto ramp = [](size_t i, double seconds) {
        // A ramp takes at least a millisecond, which also avoids dividing by zero.
        double share = std::min(1., static_cast<double>(i) / sampleRate / std::max(seconds, 0.001));
        return std::pow(std::sin(share * std::numbers::pi / 2), 2);
    };
    for (size_t i = 0; i < signal.size(); i++) signal[i] *= ramp(i, rise) * ramp(signal.size() - 1 - i, fall);
}

Signal trimmed(const Signal& signal, double quiet, double seconds) {
    double loud = highest(signal);
    auto isOver = [&](double share) { return [=](double value) { return std::abs(value) > loud * share; }; };
    auto start = std::find_if(signal.begin(), signal.end(), isOver(quiet));
    // base() is the place just behind the last value above 1% of the peak.
    auto end = std::find_if(signal.rbegin(), signal.rend(), isOver(0.01)).base();
    // In silence neither search finds a thing, so start is at the end and the result is empty.
    if (start >= end) return {};
    end = start + std::min<long>(end - start, std::lround(seconds * sampleRate));
    // Takes up to 100 samples from before the start, as many as there are, so that the ramp does
    // not eat the onset.
    Signal result(start - std::min<long>(100, start - signal.begin()), end);
    shape(result, 0.004, 0.04);
    return result;
}

Signal withoutHiss(const Signal& word) {
    constexpr size_t frame = sampleRate / 100;
    // Energy of a frame of 10 ms whose root mean square lies 42 dB below the peak. Frames move on
    // by a quarter of their length, and the first one above this is where the word begins.
    double least = std::pow(highest(word) * fromDb(-42), 2) * frame;
    for (size_t at = 0; at + frame <= word.size(); at += frame / 4) {
        auto start = word.begin() + static_cast<long>(at);
        if (std::inner_product(start, start + frame, start, 0.) > least) return {start, word.end()};
    }
    // Reached when no frame is loud enough or the word is shorter than one frame; it then stays
    // whole.
    return word;
}

Chance::Chance(std::string_view name, int variant) : source(fingerprint(name) + static_cast<uint64_t>(variant)) {}
// The standard leaves open how a distribution uses its source, so equal seeds give equal values
// just with the same standard library.
double Chance::between(double from, double to) { return std::uniform_real_distribution(from, to)(source); }
double Chance::normal(double spread) { return spread * bell(source); }
