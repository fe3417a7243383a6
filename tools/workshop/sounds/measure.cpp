/*
 * Turns a sound into a list of named numbers and checks these against the limits of feels.
 * `measure` draws on three views of the sound: its power in each millisecond, the spectrum of the
 * whole, and a row of short spectra that `Melody` follows from one to the next. `faults` then
 * needs only the numbers, not the sound. The two are tied by the names of the measures, which must
 * be the same in the table of limits and in the list that `measure` returns.
 */
#include "tools/workshop/sounds/measure.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <sstream>

#include "tools/workshop/sounds/loudness.h"

namespace {

// Both bounds still belong to what is allowed.
struct Limit {
    const char* measure;
    double lowest, highest;
};

/// What makes a sound feel so. The limits come from real things: wood block, xylophone, celesta, rain, a stream.
const std::map<std::string, std::vector<Limit>> feels{
    {"every", {{"delay", 0, 35}, {"attack", 3, 9999}, {"high", -99, -25}, {"small", -6, 1}, {"jump", 0, 1}}},
    {"soft", {{"centre", 0, 1900}, {"high", -99, -25}}},
    {"bouncy", {{"move", 2, 99}}},
    {"right", {{"turn", 3, 24}, {"beat", 0, .1}, {"centre", 600, 2200}}},
    {"wrong", {{"turn", -7, -2}, {"beat", 0, .1}, {"centre", 0, 600}, {"attack", 10, 99}}},
    {"wet", {{"rise", 1, 99}, {"centre", 300, 1500}}},
    {"wooden", {{"attack", 0, 10}, {"ring", 0, .2}, {"centre", 250, 2100}}},
    {"magical", {{"ring", .35, 9}, {"beat", 0, .2}, {"centre", 700, 2500}}},
};

std::vector<double> loudnessesOf(const Spectrum& spectrum) {
    std::vector<double> values(spectrum.size());
    std::ranges::transform(spectrum, values.begin(), [](auto& one) { return std::abs(one); });
    return values;
}

/// A piece of the sound that fades in and out, as a spectrum of `size` samples.
std::vector<double> spectrumAt(const Signal& sound, long start, long length, size_t size) {
    Signal piece(static_cast<size_t>(length));
    for (long i = 0; i < length; i++) {
        long at = start + i;
        // Places outside the sound stay silent, so a piece may begin before it or end after it.
        if (at < 0 || at >= static_cast<long>(sound.size())) continue;
        // The piece is faded because hard cuts would smear each partial over the whole spectrum.
        // It needs at least 2 samples, as it divides by `length - 1`.
        double turn = 2 * std::numbers::pi * static_cast<double>(i) / static_cast<double>(length - 1);
        piece[static_cast<size_t>(i)] = sound[static_cast<size_t>(at)] * (1 - std::cos(turn)) / 2;
    }
    return loudnessesOf(spectrumOf(piece, size));
}

/// Where a spectrum has peaks that are louder than `least`.
std::vector<size_t> peaksOf(const std::vector<double>& values, double least) {
    std::vector<size_t> peaks;
    // Louder than the left neighbour but only as loud as the right one: of 1 3 3 1 just the first
    // 3 counts. The outermost places are never peaks, so callers may read both neighbours.
    for (size_t i = 1; i + 1 < values.size(); i++)
        if (values[i] > std::max(values[i - 1], least) && values[i] >= values[i + 1]) peaks.push_back(i);
    return peaks;
}

double median(std::vector<double> values) {
    if (values.empty()) return 0;
    std::ranges::sort(values);
    // With 5 values both places are 2; with 4 they are 2 and 1, and the mean is taken.
    return (values[values.size() / 2] + values[(values.size() - 1) / 2]) / 2;
}

/// Power in steps of a millisecond.
std::vector<double> powerOf(const Signal& sound) {
    constexpr long reach = 44;
    std::vector<double> sums(sound.size() + 1), power;
    // `sums[i]` is the power of the first i samples together, so any stretch costs one
    // subtraction.
    for (size_t i = 0; i < sound.size(); i++) sums[i + 1] = sums[i] + sound[i] * sound[i];
    auto length = static_cast<long>(sound.size());
    for (long i = 0; i < length; i += reach) {
        // Each value covers 44 samples to either side: step 3 takes samples 88 to 175. At the ends
        // it still divides by the full 88, as if silence lay around the sound.
        auto from = static_cast<size_t>(std::max(0L, i - reach)), to = static_cast<size_t>(std::min(length, i + reach));
        power.push_back((sums[to] - sums[from]) / (2 * reach));
    }
    return power;
}

/// Follows single partials from one moment to the next.
class Melody {
public:
    // Expects the frames in order of time, each with at least 300 values, as it compares every
    // frame with the one before.
    void listen(const std::vector<double>& frame) {
        auto loudest = std::ranges::max_element(frame);
        double top = *loudest;
        strengths.push_back(top);
        // In half tones, so that place 40 lies 12 above place 20. The lowest place counts as 1,
        // since 0 has no logarithm.
        places.push_back(12 * std::log2(std::max(1., static_cast<double>(loudest - frame.begin()))));
        std::vector<Partial> now;
        for (size_t i : peaksOf({frame.begin(), frame.begin() + 300}, top * .05)) {
            auto level = [&](size_t at) { return std::log(frame[at] + 1e-9); };
            double left = level(i - 1), middle = level(i), right = level(i + 1);
            // Lays a parabola through the logarithms of the peak and its neighbours to find its
            // place between the steps of the spectrum. With 1, 3 and 2 it moves 1/6 to the right,
            // towards the louder side. The tiny number keeps the divisor below zero.
            now.push_back({static_cast<double>(i) + (left - right) / 2 / (left - 2 * middle + right - 1e-9), frame[i]});
        }
        for (auto& old : before) {
            auto near = std::ranges::min_element(now, {}, [&](auto& one) { return std::abs(one.place - old.place); });
            // Without a peak in this frame there is nothing to pair with.
            if (near == now.end()) break;
            // The weaker of the two decides, squared, so faint partials hardly count.
            double step = 12 * std::log2(near->place / old.place), weight = std::pow(std::min(old.strength, near->strength), 2);
            // A jump of two half tones or more is taken for another partial, not for a movement.
            if (std::abs(step) >= 2) continue;
            weights += weight;
            rising += step * weight;
            moving += std::abs(step) * weight;
        }
        before = now;
    }
    /// Half tones from start to end.
    double turn() const {
        // Leaves out frames too faint to tell a pitch, then compares the last quarter with the
        // first: of 12 frames, the median of the last 3 less that of the first 3. The medians keep
        // a single stray frame from deciding.
        std::vector<double> heard;
        for (size_t i = 0; i < places.size(); i++)
            if (strengths[i] > std::ranges::max(strengths) * .08) heard.push_back(places[i]);
        auto part = static_cast<long>(std::max<size_t>(1, heard.size() / 4));
        return median({heard.end() - part, heard.end()}) - median({heard.begin(), heard.begin() + part});
    }
    /// Half tones in a tenth of a second, on balance and altogether.
    double rise() const { return rising / (weights + 1e-9) * framesInATenth; }
    double move() const { return moving / (weights + 1e-9) * framesInATenth; }

    static constexpr long hop = 220;

private:
    static constexpr double framesInATenth = sampleRate / 10. / hop;
    struct Partial {
        double place, strength;
    };
    std::vector<Partial> before;
    std::vector<double> strengths, places;
    // `rising` keeps the sign and `moving` does not: a wobble of one up and one down cancels in
    // `rise` but counts fully in `move`.
    double weights = 0, rising = 0, moving = 0;
};

/// How much neighbouring partials rub against each other: 0 is a pure fifth, 0.3 a half tone.
double beating(const Signal& sound, long from, long to) {
    constexpr size_t size = 65536;
    from = std::max(0L, from), to = std::min(static_cast<long>(sound.size()), to);
    auto spectrum = spectrumAt(sound, from, to - from, size);
    double top = std::ranges::max(spectrum), rub = 0, whole = 0;
    auto peaks = peaksOf(spectrum, top * .05);
    auto frequency = [](size_t i) { return static_cast<double>(i) * sampleRate / size; };
    for (size_t a : peaks) {
        whole += spectrum[a] / top;
        for (size_t b : peaks) {
            // The distance is scaled by the lower of both frequencies, as the same gap in Hz rubs
            // more among high tones than among low ones.
            double apart = std::abs(frequency(a) - frequency(b)) * .24 / (.0207 * frequency(std::min(a, b)) + 18.96);
            // Nothing for a peak with itself, little for peaks far apart, most for those close
            // together.
            rub += std::min(spectrum[a], spectrum[b]) / top * (std::exp(-3.5 * apart) - std::exp(-5.75 * apart));
        }
    }
    // Halved because the loops meet each pair twice.
    return rub / 2 / whole;
}

}  // namespace

double jumpAtEnds(const Signal& sound, bool isLoop) {
    constexpr long around = 2000, reach = 9;
    auto length = static_cast<long>(sound.size());
    // Of a loop, what surrounds the seam; else the whole, with silence before and after.
    auto at = [&](long i) {
        // Place 2000 becomes the first sample of the loop and 1999 its last. The length is added
        // because the remainder of a negative number is negative in C++.
        if (isLoop) i = ((i - around) % length + length) % length;
        return i >= 0 && i < length ? sound[static_cast<size_t>(i)] : 0;
    };
    double ends = 0, elsewhere = 1e-12;
    for (long i = isLoop ? 1 : -1; i < (isLoop ? 2 * around - 1 : length + 1); i++) {
        // How far a sample lies from the line through its neighbours, doubled: 0 on a straight
        // slope, large where the level jumps.
        double bend = std::abs(at(i - 1) - 2 * at(i) + at(i + 1));
        bool isEnd = isLoop ? std::abs(i - around) <= reach : i < 2 || i > length - 3;
        (isEnd ? ends : elsewhere) = std::max(isEnd ? ends : elsewhere, bend);
    }
    return ends / elsewhere;
}

Measures measure(const Signal& sound, bool isLoop) {
    auto power = powerOf(sound);
    double most = std::ranges::max(power);
    auto over = [&](double share) { return [=](double value) { return value > most * share; }; };
    // These are places in `power`, and so milliseconds. As they compare power, .81 means 90 % of
    // the loudest level, .001 means 30 dB below it and .01 means 20 dB.
    auto loud = std::ranges::find_if(power, over(.81)) - power.begin();
    auto heard = std::ranges::find_if(power, over(.001)) - power.begin();
    auto gone = std::find_if(power.rbegin(), power.rend(), over(.001)).base() - power.begin() - 1;
    // Goes back from the loud moment, not forward from the start, so an earlier faint sound does
    // not lengthen the attack.
    auto quiet = loud;
    while (quiet > 0 && power[static_cast<size_t>(quiet)] >= most * .01) quiet--;

    size_t size = fastSize(sound.size());
    auto spectrum = spectrumOf(sound, size);
    double whole = 0, high = 0, overDeep = 0, centre = 0;
    for (size_t i = 0; i < spectrum.size(); i++) {
        // std::norm is the squared size, so all these sums are of power, and the centre is the
        // mean frequency weighted by it.
        double frequency = static_cast<double>(i) * sampleRate / static_cast<double>(size), part = std::norm(spectrum[i]);
        whole += part;
        centre += part * frequency;
        if (frequency > 6000) high += part;
        if (frequency > 250) overDeep += part;
    }

    Melody melody;
    // Each frame has its middle at `at`, so the first lies half before the sound.
    for (long at = 0; at < static_cast<long>(sound.size()); at += Melody::hop)
        melody.listen(spectrumAt(sound, at - 512, 1024, 2048));
    // `beat` turns milliseconds back into samples: loud at 10 gives 440, so it listens from -1560,
    // which `beating` raises to 0, up to 9440.
    return {
        {"length", static_cast<double>(sound.size()) / sampleRate},
        {"delay", static_cast<double>(heard)},                // ms until it is heard
        {"attack", static_cast<double>(loud - quiet)},        // ms from quiet to loud
        {"ring", static_cast<double>(gone - loud) / 1000},    // s from loud to gone
        {"centre", centre / whole},                           // Hz: dark or bright
        {"high", 10 * std::log10(high / whole + 1e-9)},       // dB of it above 6 kHz: shrill
        {"small", 10 * std::log10(overDeep / whole + 1e-9)},  // dB left on a tablet's speaker
        {"turn", melody.turn()},
        {"rise", melody.rise()},
        {"move", melody.move()},
        {"beat", beating(sound, loud * 44 - 2000, loud * 44 + 9000)},
        {"jump", jumpAtEnds(sound, isLoop)},
        {"peak", truePeak(sound)},
        {"loud", burstLoudness(sound)},
    };
}

bool isFeel(const std::string& name) { return feels.contains(name); }

std::vector<std::string> faults(const Measures& measures, const std::vector<std::string>& wanted) {
    std::vector<std::string> all;
    auto check = [&](const std::string& feel) {
        for (auto& limit : feels.at(feel)) {
            // The result is used without a test, so each measure in the limits has to be in the
            // list.
            double value = std::ranges::find(measures, limit.measure, &Measures::value_type::first)->second;
            // A value that is not a number fails both comparisons and is told as a fault.
            if (value >= limit.lowest && value <= limit.highest) continue;
            std::ostringstream text;
            text.precision(3);
            text << "is not " << feel << ": " << limit.measure << " is " << value << ", not " << limit.lowest << " to "
                 << limit.highest;
            all.push_back(text.str());
        }
    };
    check("every");
    for (auto& feel : wanted) check(feel);
    return all;
}
