/*
 * Turns text into samples in one of two ways. For the voice slt, festival only works out the
 * labels of a text, and the HTS engine then sings them with a given melody, after which a weak
 * first consonant is raised. For any other voice, espeak-ng writes a sound file, which is read
 * back and made darker. Labels are kept for the whole run behind one lock, so texts announced
 * before the first English one is spoken share a single start of festival.
 */
#include "tools/workshop/sounds/speech.h"

#include <HTS_engine.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <memory>
#include <mutex>
#include <set>
#include <stdexcept>

#include "engine/lines.h"
#include "tools/workshop/project.h"
#include "tools/workshop/run.h"
#include "tools/workshop/sounds/values.h"

namespace {

// The labels come from festival's voice of the same name, as set in readExpected; the two have to
// be changed together.
constexpr const char* englishVoice = "/usr/share/festival/voices/us/cmu_us_slt_arctic_hts/hts/cmu_us_slt_arctic_hts.htsvoice";

Signal readSound(const std::filesystem::path& file) {
    // libsndfile wants the format to be zero when it opens a file for reading.
    SF_INFO info{};
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> sound(sf_open(file.c_str(), SFM_READ, &info), sf_close);
    if (!sound || info.channels != 1) throw std::runtime_error("the speech program said nothing");
    Signal samples(static_cast<size_t>(info.frames));
    // Keeps only the frames that were really read, in case the header promises more.
    samples.resize(static_cast<size_t>(sf_readf_double(sound.get(), samples.data(), info.frames)));
    return resampled(samples, info.samplerate);
}

/// A voice that says labels, the sounds of a text with all that surrounds them.
class Singer {
public:
    Singer() {
        HTS_Engine_initialize(&engine);
        char* voice = const_cast<char*>(englishVoice);
        if (!HTS_Engine_load(&engine, &voice, 1)) throw std::runtime_error("the English voice cannot be read: is it installed?");
        HTS_Engine_set_alpha(&engine, .47);  // a slightly larger mouth: warmer, and better understood
    }
    ~Singer() { HTS_Engine_clear(&engine); }
    // The engine owns memory that the destructor frees; a copy would free it a second time.
    Singer(const Singer&) = delete;

    /// With a melody of our own, as factors of the pitch, in place of the flat one.
    Signal sing(const std::string& labels, double pitch, double speed, const std::vector<double>& melody) {
        HTS_Engine_set_speed(&engine, speed);
        auto lines = split(labels, '\n');
        std::vector<char*> pointers;
        // The pointers lead into `lines`, which must stay unchanged until the engine has read
        // them.
        for (auto& line : lines) pointers.push_back(line.data());
        if (!HTS_Engine_generate_state_sequence_from_strings(&engine, pointers.data(), pointers.size()))
            throw std::runtime_error("nothing to say");
        // The melody has its place between these steps: the states with their lengths exist only
        // now, and the next call turns their means into the final course of the pitch.
        setMelody(pitch, melody);
        HTS_Engine_generate_parameter_sequence(&engine);
        HTS_Engine_generate_sample_sequence(&engine);
        Signal sound(HTS_Engine_get_nsamples(&engine));
        for (size_t i = 0; i < sound.size(); i++) sound[i] = HTS_Engine_get_generated_speech(&engine, i) / 32768;
        return resampled(sound, static_cast<double>(HTS_Engine_get_sampling_frequency(&engine)));
    }

private:
    // As many states at either end count as silence. They are left out, so that the melody spans
    // only what is spoken.
    static constexpr size_t pitchStream = 1, silentStates = 5;

    // Gives each state the melody's factor at the middle of its time, not of its number, since
    // states differ in length. With lengths of 10, 30 and 60, the second has its middle at 25 of
    // 100 and takes factor 249 of the 1000.
    void setMelody(double pitch, const std::vector<double>& melody) {
        size_t first = silentStates, end = HTS_Engine_get_total_state(&engine) - silentStates;
        std::vector<double> before;
        double whole = 0, passed = 0;
        for (size_t i = first; i < end; i++) {
            before.push_back(HTS_Engine_get_state_mean(&engine, pitchStream, i, 0));
            whole += static_cast<double>(HTS_Engine_get_state_duration(&engine, i));
        }
        auto sorted = before;
        std::ranges::sort(sorted);
        // The median: with an odd count both indices are the same, with an even one they are the
        // two in the middle.
        double usual = (sorted[sorted.size() / 2] + sorted[(sorted.size() - 1) / 2]) / 2;
        Signal factors = curve(melody, 1000);
        for (size_t i = first; i < end; i++) {
            auto length = static_cast<double>(HTS_Engine_get_state_duration(&engine, i));
            double factor = factors[static_cast<size_t>((passed + length / 2) / whole * 999)];
            double own = before[i - first] - usual;  // a third of the voice's own movement keeps it alive
            // The stream holds logarithms, so adding here multiplies the pitch: a state that lay
            // 0.1 above the usual ends about 3 percent higher.
            HTS_Engine_set_state_mean(&engine, pitchStream, i, 0, std::log(pitch * factor) + .3 * own);
            passed += length;
        }
    }

    HTS_Engine engine;
};

// A Scheme string for festival: a quote or backslash in the text would otherwise end it or change
// what follows.
std::string quoted(const std::string& text) {
    std::string safe;
    for (char c : text) {
        if (c == '"' || c == '\\') safe += '\\';
        safe += c;
    }
    return '"' + safe + '"';
}

/// The voice breathes an f or a p at the start of a word so softly that a tablet swallows it: "four" would be "or".
void raiseFirstConsonant(Signal& word) {
    constexpr size_t frame = sampleRate / 200, fading = 2 * frame;
    Signal levels;
    for (size_t at = 0; at + frame <= word.size(); at += frame) {
        double power = 0;
        for (size_t i = at; i < at + frame; i++) power += word[i] * word[i];
        levels.push_back(std::sqrt(power));
    }
    if (levels.empty()) return;
    // A tenth of the loudest frame marks where the vowel begins. A word that starts loud gives an
    // end of 0 and stays as it is.
    double vowel = std::ranges::max(levels) / 10;
    size_t end =
        frame * static_cast<size_t>(std::ranges::find_if(levels, [&](double one) { return one > vowel; }) - levels.begin());
    for (size_t i = 0; i < end; i++) {
        // The gain is 10 dB and fades out over the last 10 milliseconds before the vowel: halfway
        // through it is 5 dB. A sudden change would click.
        double share = std::min(1., static_cast<double>(end - i) / fading);
        word[i] *= std::pow(10, 0.5 * share);
    }
}

/// What the sounds of English texts are, for the voice. The program that knows takes longer to start than to read them all, and
/// 300 MB: the first text that is said has it read all that are expected.
std::mutex reading;
// Texts still to be read, and below them the labels already known. Both may be touched only while
// `reading` is locked; readExpected relies on its caller for that.
std::set<std::string> expected;
std::map<std::string, std::string> labels;

void readExpected() {
    WorkFolder folder;
    // The hook runs before festival synthesizes a text and writes its labels to the file named
    // last by `file`.
    std::string orders =
        "(voice_cmu_us_slt_arctic_hts)\n"
        "(set! hts_synth_pre_hooks (list (lambda (u) (hts_dump_feats u hts_feats_list file))))\n";
    int count = 0;
    for (auto& text : expected)
        orders += "(set! file \"" + std::to_string(count++) + "\")\n(utt.synth (Utterance Text " + quoted(text) + "))\n";
    runProgram({"festival", "--pipe"}, folder.path, orders);
    count = 0;
    // The set is walked in the same order as above, so the numbers match the files.
    for (auto& text : expected) labels[text] = readText(folder / std::to_string(count++));
    // Reached only if everything was read: after a failure the texts stay expected and are tried
    // again.
    expected.clear();
}

std::string labelsOf(const std::string& text) {
    // Held while festival runs, so that other threads wait for its labels instead of starting it
    // again.
    std::lock_guard guard(reading);
    if (!labels.contains(text)) {
        expected.insert(text);
        readExpected();
    }
    return labels[text];
}

Signal speakEnglish(const std::string& text, const std::map<std::string, std::string>& options) {
    std::vector<double> melody;
    // Half tones become factors of the pitch: 12 gives 2, and -4 gives about 0.79.
    for (auto& step : split(options.at("melody"), '>')) melody.push_back(std::exp2(std::stod(step) / 12));
    Signal word = Singer().sing(labelsOf(text), std::stod(options.at("pitch")), std::stod(options.at("speed")), melody);
    raiseFirstConsonant(word);
    return word;
}

}  // namespace

void expectEnglish(const std::string& text) {
    std::lock_guard guard(reading);
    if (!labels.contains(text)) expected.insert(text);
}

Signal speak(const std::string& text, const std::string& voice, const std::map<std::string, std::string>& options) {
    if (voice == "slt") return speakEnglish(text, options);
    WorkFolder folder;
    // The speed is in words a minute here, while slt takes a factor; pitch and melody are not
    // used. The "--" lets a text begin with a dash.
    runProgram({"espeak-ng", "-v", voice, "-s", options.at("speed"), "-w", "word.wav", "--", text}, folder.path);
    Signal sound = readSound(folder / "word.wav"), soft = softened(sound, 900, 1);
    for (size_t i = 0; i < sound.size(); i++) sound[i] = .3 * sound[i] + .7 * soft[i];  // it is 10 dB brighter than a person
    return sound;
}
