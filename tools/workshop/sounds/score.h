#pragma once
#include <string>

#include "tools/workshop/sounds/signal.h"

/// A played score rings on after its last bar.
struct Performance {
    Signal sound;
    size_t length = 0;  ///< up to the end of the last bar
};

/// Plays a tune in ABC notation with the instruments of the sound font.
Performance play(const std::string& abc);

/// Goes round for ever: what still rings after the last bar is laid over the first.
Signal endless(const Performance& performance);

/// A score of one note. The instrument is a General MIDI program, or `kit` for the drums; 60 is the middle C.
std::string noteScore(const std::string& instrument, int note, double seconds);
