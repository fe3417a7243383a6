#pragma once
#include <string>

#include "tools/workshop/sounds/signal.h"

/// LUFS as in EBU R128, of the whole without its quiet parts.
double wholeLoudness(const Signal& signal);
/// LUFS of the loudest tenth of a second: the 0.4 s of EBU R128 would make a pop 6 dB too loud.
double burstLoudness(const Signal& signal);
/// LUFS of all of it, quiet parts and all.
double evenLoudness(const Signal& signal);
/// The 0.4 s of EBU R128 that are the loudest of a signal.
struct LoudMoment {
    double at = 0, loudness = -70;
};
LoudMoment loudestMoment(const Signal& signal);
/// The true peak in dB: also what lies between the samples.
double truePeak(const Signal& signal);

/// At the loudness of its kind (`words`, `effects`, `music` and so on) plus `level`. Single peaks that would stick out
/// are pressed down softly, by 5 dB at most.
Signal evened(Signal signal, const std::string& kind, double level);
