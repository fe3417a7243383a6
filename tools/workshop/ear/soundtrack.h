#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "tools/workshop/sounds/signal.h"

/// What was heard while the scripted child played a game, with a note about each sound and touch.
struct Soundtrack {
    struct Note {
        double at;          ///< seconds since the play began
        std::string what;   ///< `effect`, `word` or `music` for sounds, and `touch`, `move`, `lift`
        std::string name;   ///< of the recording; else of the scene
        std::string thing;  ///< that a finger met; `loops` for an endless sound
        double seconds = 0;
    };
    std::string play;
    std::vector<Note> notes;
    Signal words, others;

    Signal whole() const;
    /// How many dB a word is louder than all that sounds with it.
    double lead(const Note& word) const;
};

/// All plays that `EAR=file` has written down.
std::vector<Soundtrack> readSoundtracks(const std::filesystem::path& file);

/// What a child or its parents would mind, each as a sentence.
std::vector<std::string> faults(const Soundtrack& track);
