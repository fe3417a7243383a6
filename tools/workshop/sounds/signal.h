#pragma once
#include <complex>
#include <random>
#include <string_view>
#include <vector>

/// Samples of one channel, 44,100 a second, from -1 to 1.
using Signal = std::vector<double>;
using Spectrum = std::vector<std::complex<double>>;

constexpr int sampleRate = 44100;

/// The next power of two: other lengths make a spectrum slow.
size_t fastSize(size_t length);
/// Of `size` samples; missing ones are silent. Holds size / 2 + 1 values, from 0 Hz to half the sample rate.
Spectrum spectrumOf(const Signal& signal, size_t size);
Signal signalOf(Spectrum spectrum, size_t size);

inline double fromDb(double db) { return std::pow(10., db / 20); }
inline double toDb(double loudness) { return 20 * std::log10(loudness + 1e-9); }
double highest(const Signal& signal);

Signal resampled(const Signal& signal, double rate);
/// Takes away what lies above a pitch, the more the higher: nothing may hiss or ring in the ear.
Signal softened(const Signal& signal, double pitch, int steepness);
/// From silent to loud in the first seconds, and back in the last.
void shape(Signal& signal, double rise, double fall);
/// Without the silence before and after, and no longer than so many seconds.
Signal trimmed(const Signal& signal, double quiet = 0.01, double seconds = 99);
/// A spoken word from its first letter on: its voice hisses before that.
Signal withoutHiss(const Signal& word);

/// Chance that is the same in every run, for each sound its own.
class Chance {
public:
    Chance(std::string_view name, int variant);
    double between(double from, double to);
    double normal(double spread = 1);

private:
    std::mt19937_64 source;
    std::normal_distribution<double> bell;
};
