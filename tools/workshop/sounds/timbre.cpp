/*
 * Makes raw sounds from nothing but sines and shaped noise. Pitches arrive as one value in Hz for
 * each sample, and their number sets the length of the result. Tones add up sines from a table,
 * air is noise around a pitch, a mouth sends both a buzz and a whisper through the same moving
 * resonances, and a room is a fading noise that the dry sound is convolved with. Randomness is
 * drawn from the Chance passed in, so the order of the draws is part of the result: moving one
 * changes every sound after it.
 */
#include "tools/workshop/sounds/timbre.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <map>
#include <numbers>
#include <stdexcept>

namespace {

constexpr double fullTurn = 2 * std::numbers::pi;

struct Partial {
    double times;     ///< of the pitch
    double loudness;  ///< beside the first
    double ring;      ///< how long it sounds, beside the first
};

const std::map<std::string, std::vector<Partial>>& things() {
    // Built once, on first use, and constant from then on, so references into it stay valid.
    static const auto all = [] {
        std::map<std::string, std::vector<Partial>> things{
            {"sine", {{1, 1, 1}}},
            {"soft", {{1, 1, 1}, {2, .25, .8}, {3, .08, .6}}},
            {"hollow", {{1, 1, 1}, {3, .3, 1}, {5, .12, 1}, {7, .05, 1}}},
            {"bar", {{1, 1, 1}, {3.99, .22, .3}, {9.6, .06, .12}}},
            {"wood", {{1, 1, 1}, {2.76, .4, .55}, {5.4, .16, .3}}},
            {"bell", {{1, 1, 1}, {2, .45, .6}, {3, .18, .45}, {4.2, .12, .3}, {5.4, .05, .2}}},
            {"glass", {{1, 1, 1}, {2.32, .15, .5}, {4.25, .06, .25}}},
            {"skin", {{1, 1, 1}, {1.59, .45, .6}, {2.14, .25, .45}, {2.65, .14, .35}, {3.6, .07, .25}}},
        };
        // A buzz has 24 partials, each at 1/k of the loudness of the first.
        for (int k = 1; k < 25; k++) things["buzz"].push_back({static_cast<double>(k), 1. / k, 1});
        return things;
    }();
    return all;
}

struct Letter {
    std::array<double, 3> resonances;  ///< of a grown woman's mouth, in Hz
    // How much of the sung tone and of the breath noise gets through. With b, d and g almost
    // nothing does: they are heard as a short gap and by the way the resonances glide into the
    // next letter.
    double voice, hiss;
    double length;  ///< beside an "a"
};

const Letter& letter(char name) {
    static const std::map<char, Letter> all{
        {'a', {{850, 1300, 2800}, 1, 0, 1}},   {'e', {{560, 2200, 2950}, .9, 0, 1}},   {'i', {{320, 2700, 3300}, .7, 0, 1}},
        {'o', {{520, 900, 2700}, .9, 0, 1}},   {'u', {{370, 850, 2650}, .7, 0, 1}},    {'h', {{700, 1500, 2800}, .08, .3, .5}},
        {'m', {{260, 1050, 2400}, .3, 0, .8}}, {'n', {{260, 1600, 2600}, .3, 0, .7}},  {'l', {{360, 1250, 2900}, .5, 0, .5}},
        {'w', {{300, 700, 2400}, .45, 0, .5}}, {'j', {{280, 2500, 3200}, .5, 0, .5}},  {'r', {{420, 1300, 1800}, .5, 0, .5}},
        {'b', {{220, 800, 2300}, .02, 0, .5}}, {'d', {{220, 1700, 2800}, .02, 0, .5}}, {'g', {{220, 2100, 2700}, .02, 0, .5}},
    };
    auto found = all.find(name);
    // The tests expect this text behind the file and line of the recipe, so its wording is seen by
    // whoever writes recipes.
    if (found == all.end()) throw std::invalid_argument(std::string("no mouth here can say \"") + name + "\"");
    return found->second;
}

constexpr size_t noisePiece = 2048;  // samples
// Steps are about 21.5 Hz apart, and the last one, 1024, is half the sample rate.
double frequencyOf(size_t i) { return static_cast<double>(i) * sampleRate / noisePiece; }

/// Noise whose spectrum is given for each moment from 0 to 1, as loudness by frequency.
Signal noise(size_t length, Chance& chance, bool isClosed, const std::function<void(double moment, Signal& weights)>& weigh) {
    // Random pieces overlap by half under a sine window. The squares of two overlapping windows
    // add up to 1, so the noise keeps an even power from piece to piece.
    constexpr size_t size = noisePiece, hop = size / 2;
    // An open noise gets two extra pieces, so that after the cut below two pieces cover every
    // sample: for 3000 samples there are 4, and samples 1024 to 4023 are kept. A closed one meets
    // its own start exactly when the length is a multiple of 1024.
    size_t count = length / hop + (isClosed ? 0 : 2);
    Signal sound((count + 1) * hop), weights(size / 2 + 1);
    for (size_t frame = 0; frame < count; frame++) {
        weigh(count > 1 ? static_cast<double>(frame) / static_cast<double>(count - 1) : 0, weights);
        Spectrum spectrum(size / 2 + 1);
        // Value 0 stays zero, so the noise has no constant offset, and `weigh` need not set that
        // weight. The braces also fix which of the two random numbers is drawn first, which
        // arguments of a function call would not.
        for (size_t i = 1; i < spectrum.size(); i++) spectrum[i] = {weights[i] * chance.normal(), weights[i] * chance.normal()};
        Signal piece = signalOf(std::move(spectrum), size);
        for (size_t i = 0; i < size; i++) {
            double window = std::sin(std::numbers::pi * (static_cast<double>(i) + .5) / size);
            sound[frame * hop + i] += piece[i] * window * size / 2;
        }
    }
    if (isClosed) {
        // What rings past the end is added to the start, where the first piece is still fading in.
        for (size_t i = 0; i < hop; i++) sound[i] += sound[count * hop + i];
        sound.resize(length);
        return sound;
    }
    // The first half piece only fades in and has no partner, so it is left out.
    return {sound.begin() + hop, sound.begin() + static_cast<long>(hop + length)};
}

/// What moves from letter to letter; each letter is held for its middle third.
class Speech {
public:
    // Shares out the time from 0 to 1 by the letters' lengths. In "ha", h has 0.5 of 1.5 and takes
    // the first third, held from 0.11 to 0.22; a takes the rest, held from 0.56 to 0.78.
    explicit Speech(const std::string& text) {
        if (text.empty()) throw std::invalid_argument("say= is missing");
        double whole = 0, end = 0;
        for (char name : text) {
            letters.push_back(letter(name));
            whole += letters.back().length;
        }
        for (auto& one : letters) {
            end += one.length / whole;
            double third = one.length / whole / 3;
            held.push_back({end - 2 * third, end - third});
        }
    }
    // Gives one property of the mouth at a moment: steady while a letter is held, in a straight
    // line between two holds, and that of the first or last letter outside them. In "ha" at 0.39,
    // halfway between the holds, the voice is 0.54, between 0.08 and 1.
    template <class Get>
    double at(double moment, Get&& get) const {
        size_t next = 0;
        while (next < held.size() && held[next].first < moment) next++;
        if (next == 0) return get(letters[0]);
        double before = get(letters[next - 1]);
        if (next == held.size() || moment <= held[next - 1].second) return before;
        double from = held[next - 1].second, to = held[next].first;
        return before + (get(letters[next]) - before) * (moment - from) / (to - from);
    }

private:
    std::vector<Letter> letters;
    std::vector<std::pair<double, double>> held;
};

/// The resonances of a mouth at one moment.
struct Throat {
    // The fourth resonance is the same for all letters. A size above 1 raises and widens all four
    // alike, which sounds like a smaller speaker.
    std::array<double, 4> centres, widths{90, 110, 170, 300};

    Throat(const Speech& speech, double moment, double size) {
        for (size_t i = 0; i < 3; i++) centres[i] = size * speech.at(moment, [&](auto& one) { return one.resonances[i]; });
        centres[3] = size * 4100;
        for (double& width : widths) width *= size;
    }
    // Four resonators in a row, with a slope that takes off half at 5500 Hz and much more above.
    // At its centre a resonator amplifies by centre / width, about 9.4 for the first one of an "a"
    // at size 1; near 0 Hz it changes nothing.
    double gain(double frequency) const {
        double gain = 1 / (1 + std::pow(frequency / 5500, 4));
        for (size_t i = 0; i < 4; i++) {
            double apart = 1 - std::pow(frequency / centres[i], 2), soft = widths[i] * frequency / (centres[i] * centres[i]);
            gain /= std::sqrt(apart * apart + soft * soft);
        }
        return gain;
    }
};

/// No throat is perfectly steady.
Signal drifting(const Signal& pitch, Chance& chance) {
    // A new random value about every 45 milliseconds, typically 0.6 percent off, with straight
    // lines in between. There are at least two, so each sample has a neighbour on both sides.
    std::vector<double> drift(pitch.size() / 2000 + 2);
    for (double& one : drift) one = chance.normal(.006);
    Signal result = pitch;
    double step = static_cast<double>(drift.size() - 1) / static_cast<double>(std::max<size_t>(1, pitch.size() - 1));
    for (size_t i = 0; i < result.size(); i++) {
        double at = static_cast<double>(i) * step;
        // The last sample falls exactly on the last value; without the limit, left + 1 would lie
        // past the end.
        size_t left = std::min(static_cast<size_t>(at), drift.size() - 2);
        result[i] *= 1 + drift[left] + (drift[left + 1] - drift[left]) * (at - static_cast<double>(left));
    }
    return result;
}

}  // namespace

// To be asked before `tone`, which throws for a name that is not in the table.
bool isThing(const std::string& name) { return things().contains(name); }

Signal tone(const std::string& thing, const Signal& pitch, bool isStruck, const Signal& bright) {
    auto& partials = things().at(thing);
    Signal sound(pitch.size());
    double phase = 0, count = static_cast<double>(std::max<size_t>(2, pitch.size()) - 1);
    for (size_t i = 0; i < pitch.size(); i++) {
        // Adding up the phase keeps the wave unbroken while the pitch glides. It must not be
        // wrapped at a full turn: a partial at 2.76 times the pitch would jump there.
        phase += pitch[i] * fullTurn / sampleRate;
        // e to the power of -6.9 is about 0.001, so a struck sound is 60 dB down at its end. A
        // partial with a ring of 0.5 is that quiet after half the time.
        double faded = isStruck ? -6.9 * static_cast<double>(i) / count : 0;
        for (auto& partial : partials) {
            double frequency = pitch[i] * partial.times;
            // Above half the sample rate a partial would fold back as a wrong lower tone; this
            // stops at about 19,170 Hz, well before that.
            if (frequency >= sampleRate / 2.3) continue;
            // A partial at the bright pitch is halved, one an octave higher is left with 1/17.
            // `bright` needs a value for every sample of `pitch`.
            double level = partial.loudness / (1 + std::pow(frequency / bright[i], 4));
            sound[i] += level * std::exp(faded / partial.ring) * std::sin(phase * partial.times);
        }
    }
    return sound;
}

Signal air(const Signal& pitch, double octaves, Chance& chance, bool isClosed) {
    return noise(pitch.size(), chance, isClosed, [&](double moment, Signal& weights) {
        double centre = pitch[static_cast<size_t>(moment * static_cast<double>(pitch.size() - 1))], power = 0;
        for (size_t i = 1; i < weights.size(); i++) {
            // A bell curve over octaves rather than Hz: `octaves` away from the centre, on either
            // side, the weight is down to 0.14.
            weights[i] = std::exp(-2 * std::pow(std::log2(frequencyOf(i) / centre) / octaves, 2));
            power += weights[i] * weights[i];
        }
        // The squares of the weights now add up to 0.49, so a wide band is no louder than a narrow
        // one.
        for (double& weight : weights) weight *= .7 / std::sqrt(power);
    });
}

Signal mouth(const std::string& letters, const Signal& steady, double size, double breath, Chance& chance) {
    Speech speech(letters);
    // The drift is drawn before the whisper below, and both use the same Chance.
    Signal pitch = drifting(steady, chance), sound(pitch.size());
    auto momentOf = [&](size_t i) { return static_cast<double>(i) / static_cast<double>(std::max<size_t>(2, pitch.size()) - 1); };

    // The mouth moves slowly: its gains are known every 200 samples, and glide in between.
    constexpr size_t step = 200;
    // Enough partials to reach 7000 Hz at the lowest pitch: 35 for 200 Hz. Where the pitch is
    // higher they reach further up, and the slope in `gain` keeps those faint.
    auto partials = static_cast<size_t>(7000 / std::ranges::min(pitch));
    std::vector<double> from(partials), to(partials);
    auto gainsAt = [&](size_t i, std::vector<double>& gains) {
        // The gains are asked for one step ahead, which near the end lies past the last sample.
        i = std::min(i, pitch.size() - 1);
        Throat throat(speech, momentOf(i), size);
        for (size_t k = 0; k < partials; k++) {
            double times = static_cast<double>(k + 1);
            // Dividing by the number of the partial gives the falling spectrum of vocal cords,
            // before the mouth shapes it.
            gains[k] = throat.gain(pitch[i] * times) / times;
        }
    };
    double phase = 0;
    for (size_t i = 0; i < pitch.size(); i++) {
        if (i % step == 0) {
            // The end of the last step becomes the start of this one, so each mouth position is
            // worked out once; the old start is then overwritten.
            i ? std::swap(from, to) : gainsAt(0, from);
            gainsAt(i + step, to);
        }
        phase += pitch[i] * fullTurn / sampleRate;
        double share = static_cast<double>(i % step) / step;
        for (size_t k = 0; k < partials; k++)
            sound[i] += (from[k] + (to[k] - from[k]) * share) * std::sin(phase * static_cast<double>(k + 1));
    }

    Signal whisper = noise(pitch.size(), chance, false, [&](double moment, Signal& weights) {
        Throat throat(speech, moment, size);
        for (size_t i = 1; i < weights.size(); i++) weights[i] = throat.gain(frequencyOf(i));
    });
    for (size_t i = 0; i < sound.size(); i++) {
        double voice = speech.at(momentOf(i), [](auto& one) { return one.voice; });
        double hiss = speech.at(momentOf(i), [](auto& one) { return one.hiss; });
        // Breath is scaled by the voice and sounds along with it, while hiss stands alone: an "a"
        // has no hiss, and an "h" is mostly hiss.
        sound[i] = .25 * (voice * (sound[i] + breath * whisper[i] / 40) + hiss * whisper[i] / 40);
    }
    return sound;
}

Signal inRoom(const Signal& dry, double seconds, double db, bool isLoop, Chance& chance) {
    auto length = static_cast<size_t>(seconds * sampleRate);
    Signal echo = noise(length, chance, false, [](double, Signal& weights) {
        for (size_t i = 1; i < weights.size(); i++) weights[i] = 1 / (1 + std::pow(frequencyOf(i) / 2500, 2));
    });
    double power = 0;
    // The echo too falls by 60 dB over its length, so `seconds` is the time until the room is
    // silent.
    for (size_t i = 0; i < length; i++) echo[i] *= std::exp(-6.9 * static_cast<double>(i) / static_cast<double>(length));
    shape(echo, .01, .01);
    // Measured after fading and shaping, since the division below has to even out the echo as it
    // is used. That way `db` means the same for short and long rooms.
    for (double value : echo) power += value * value;

    // Multiplying spectra convolves in a circle. For a loop that is wanted: the echo of its end
    // comes round to its start. Otherwise there has to be room for the tail: 44,100 samples with
    // an echo of 17,640 need 61,740, so 65,536 are used.
    size_t size = isLoop ? dry.size() : fastSize(dry.size() + length);
    Spectrum wet = spectrumOf(dry, size), room = spectrumOf(echo, size);
    for (size_t i = 0; i < wet.size(); i++) wet[i] *= room[i] * fromDb(db) / std::sqrt(power);
    Signal sound = signalOf(std::move(wet), size);
    // Cuts off the padding but keeps the tail, so only a loop is as long as before.
    sound.resize(isLoop ? dry.size() : dry.size() + length);
    // The dry sound is added at full loudness; `db` moves only the echo.
    for (size_t i = 0; i < dry.size(); i++) sound[i] += dry[i];
    return sound;
}
