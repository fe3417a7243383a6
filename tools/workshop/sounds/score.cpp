/*
 * Turns tunes in ABC notation into samples: abc2midi makes a MIDI file from the text, and
 * FluidSynth plays it with the sound font, block by block. A Performance keeps the ringing after
 * the last bar together with the length up to that bar, which endless needs to lay the one over
 * the other. noteScore writes the text for a single note, in the same notation that play reads.
 */
#include "tools/workshop/sounds/score.h"

#include <fluidsynth.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <fstream>
#include <memory>
#include <regex>
#include <stdexcept>

#include "tools/workshop/run.h"

namespace {

constexpr const char* soundFont = "/usr/share/sounds/sf2/FluidR3_GM.sf2";

// Makes a deleter out of a C function. The function is part of the type, so none has to be handed
// over with each pointer.
template <auto forget>
struct Forget {
    template <class T>
    void operator()(T* thing) const {
        forget(thing);
    }
};
template <class T, auto forget>
using Owned = std::unique_ptr<T, Forget<forget>>;

/// Chords from F upwards are turned over, so that an accompaniment does not leap.
std::string withLowChords(const std::string& abc) {
    // Renames plain major and minor chords: "Bbm" becomes "Bbmlow", while "C" and "G7" stay as
    // they are.
    std::string low = std::regex_replace(abc, std::regex("\"([FGAB]b?)(m?)\""), "\"$1$2low\"");
    size_t key = low.find("\nK:"), end = low.find('\n', key + 1);
    if (key == low.npos || end == low.npos) throw std::runtime_error("the score has no line K:");
    // Semitones from the root: the fifth from below, the root and the third, so F sounds as C F A.
    // The lines go right behind the key, ahead of the notes that follow it.
    return low.insert(end, "\n%%MIDI chordname low -5 0 4\n%%MIDI chordname mlow -5 0 3");
}

// One synthesizer with its font. The free play makes a new one for each score, so nothing of an
// earlier score rings on in it.
class Orchestra {
public:
    Orchestra() {
        set("synth.sample-rate", sampleRate);
        fluid_settings_setint(settings.get(), "synth.chorus.active", 0);
        set("synth.reverb.room-size", 0.3);
        set("synth.reverb.level", 0.3);
        set("synth.gain", 1);
        // The player's clock counts rendered samples, not real time: the score moves on as next
        // writes blocks.
        fluid_settings_setstr(settings.get(), "player.timing-source", "sample");
        synth.reset(new_fluid_synth(settings.get()));
        if (fluid_synth_sfload(synth.get(), soundFont, 1) < 0)
            throw std::runtime_error("the sound font cannot be read: is it installed?");
    }

    Performance play(const std::string& midiFile) {
        Owned<fluid_player_t, delete_fluid_player> player(new_fluid_player(synth.get()));
        fluid_player_set_playback_callback(player.get(), playEvenly, synth.get());
        fluid_player_add(player.get(), midiFile.c_str());
        fluid_player_play(player.get());
        Performance result;
        while (fluid_player_get_status(player.get()) == FLUID_PLAYER_PLAYING) {
            next(result.sound);
            if (result.sound.size() > 600 * sampleRate) throw std::runtime_error("the score does not end");
        }
        // abc2midi lets 26 ticks pass after the last bar; a quarter has 480.
        double quarters = (fluid_player_get_total_ticks(player.get()) - 26) / 480.;
        if (quarters <= 0) throw std::runtime_error("the score has no notes");
        // The tempo is in microseconds for a quarter: 8 quarters at 500000 last 4 seconds.
        double seconds = quarters * fluid_player_get_midi_tempo(player.get()) / 1e6;
        result.length = static_cast<size_t>(std::lround(seconds * sampleRate));
        // Then it rings on until nothing is heard, for five seconds at most.
        for (int i = 0; i < 5 * sampleRate / blockSize && (next(result.sound) > 1e-5 || i < 100); i++) {
        }
        return result;
    }

private:
    // The step of rendering and of listening for the end. The 100 blocks that ring on in any case
    // are 6400 samples, about 0.15 seconds at 44100 a second.
    static constexpr int blockSize = 64;

    /// The font's kalimba has a few tongues that are up to 8 dB louder than the others.
    static int playEvenly(void* synth, fluid_midi_event_t* event) {
        constexpr int noteOn = 0x90, kalimba = 108;
        auto* player = static_cast<fluid_synth_t*>(synth);
        int font = 0, bank = 0, program = 0, key = fluid_midi_event_get_key(event), force = fluid_midi_event_get_velocity(event);
        // A note-on without force means note-off in MIDI. It must stay 0, and the clamp below
        // would lift it to 1.
        if (fluid_midi_event_get_type(event) == noteOn && force > 0) {
            fluid_synth_get_program(player, fluid_midi_event_get_channel(event), &font, &bank, &program);
            double tooLoud = key < 57 ? -7 : key < 66 ? -4 : key < 70 ? 3.5 : key < 79 ? -0.5 : -3.5;  // dB
            // The level follows the square of the force, hence 40 and not 20: a key that is 7 dB
            // too quiet (-7) turns a force of 80 into 119.
            if (program == kalimba)
                fluid_midi_event_set_velocity(event, std::clamp(static_cast<int>(force * std::pow(10, -tooLoud / 40)), 1, 127));
        }
        // The callback stands in for the player's own handler, so each event has to be passed on
        // or it would not sound.
        return fluid_synth_handle_midi_event(synth, event);
    }

    void set(const char* name, double value) { fluid_settings_setnum(settings.get(), name, value); }
    /// Adds a piece and tells how loud it is.
    double next(Signal& sound) {
        std::array<float, blockSize> left, right;
        fluid_synth_write_float(synth.get(), blockSize, left.data(), 0, 1, right.data(), 0, 1);
        double loudest = 0;
        for (size_t i = 0; i < blockSize; i++) {
            sound.push_back((left[i] + right[i]) / 2);
            loudest = std::max(loudest, std::abs(sound.back()));
        }
        return loudest;
    }

    // Declared before the synth and so deleted after it, because the synth uses these settings.
    Owned<fluid_settings_t, delete_fluid_settings> settings{new_fluid_settings()};
    Owned<fluid_synth_t, delete_fluid_synth> synth;
};

}  // namespace

Performance play(const std::string& abc) {
    WorkFolder folder;
    std::ofstream(folder / "score.abc") << withLowChords(abc);
    runProgram({"abc2midi", "score.abc", "-o", "score.mid"}, folder.path);
    // All share the samples of the font, which stay in memory as long as one orchestra has them.
    static const Orchestra first;
    Performance result = Orchestra().play((folder / "score.mid").string());
    result.sound = softened(result.sound, 6000, 2);
    return result;
}

Signal endless(const Performance& performance) {
    Signal round(performance.length);
    // A long ringing goes round more than once: with a length of 1000, samples 1003 and 2003 are
    // both added to sample 3. The length must not be 0, which play rules out by throwing.
    for (size_t i = 0; i < performance.sound.size(); i++) round[i % round.size()] += performance.sound[i];
    return round;
}

std::string noteScore(const std::string& instrument, int note, double seconds) {
    constexpr const char* names[] = {"C", "^C", "D", "^D", "E", "F", "^F", "G", "^G", "A", "^A", "B"};
    // Octaves count from the one at 60: note 73 is written ^C' and note 49 is ^C, with a comma for
    // the octave below.
    int octave = note / 12 - 5;
    return "X:1\nM:4/4\nL:1/16\nQ:1/4=60\nK:C\n%%MIDI " + (instrument == "kit" ? "channel 10" : "program " + instrument) + "\n" +
           names[note % 12] + std::string(static_cast<size_t>(std::abs(octave)), octave < 0 ? ',' : '\'') +
           std::to_string(std::lround(seconds * 16)) + "|\n";
}
