#pragma once
#include <string>
#include <vector>

namespace piano_songs {

/// One step of a song.
struct SongStep {
    std::string note;   ///< the key; empty for a rest
    float pitch = 1;    ///< where the tune leaves the piano's one octave: 2 above it, 0.5 below
    std::string chord;  ///< begins with this note; empty where the last one goes on
};

/// Songs are numbered from 1; others are empty.
std::vector<SongStep> songSteps(int number);

}  // namespace piano_songs
