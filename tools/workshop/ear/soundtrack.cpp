#include "tools/workshop/ear/soundtrack.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <iomanip>
#include <map>
#include <memory>
#include <set>
#include <sstream>
#include <stdexcept>

#include "engine/lines.h"
#include "tools/workshop/project.h"
#include "tools/workshop/sounds/loudness.h"

namespace {

constexpr double mostAsAWhole = -21, mostForAMoment = -15, leastLead = 7, longestWait = 5;
constexpr int mostInAMinute = 20;
constexpr double answersWithin = 0.25;

using Note = Soundtrack::Note;

bool isSound(const Note& note) { return note.what == "effect" || note.what == "word" || note.what == "music"; }

std::string inWords(double value, int digits = 0) {
    std::ostringstream text;
    text << std::fixed << std::setprecision(digits) << value;
    return text.str();
}

size_t sampleAt(double seconds) { return static_cast<size_t>(std::max(0., seconds) * sampleRate); }

Signal part(const Signal& signal, double from, double to) {
    size_t end = std::min(signal.size(), sampleAt(to)), start = std::min(end, sampleAt(from));
    return {signal.begin() + static_cast<long>(start), signal.begin() + static_cast<long>(end)};
}

Note readNote(const std::string& line, double begun) {
    std::istringstream words(line);
    Note note{};
    words >> note.at >> note.what >> note.name;
    note.at -= begun;
    if (isSound(note))
        words >> note.seconds >> note.thing;
    else
        std::getline(words >> std::ws, note.thing);
    return note;
}

/// The samples of one play; words are on the left.
void readSamples(SNDFILE* sound, Soundtrack& track, double from, double to) {
    std::vector<double> both(2 * (sampleAt(to) - sampleAt(from)));
    sf_seek(sound, static_cast<sf_count_t>(sampleAt(from)), SEEK_SET);
    both.resize(2 * static_cast<size_t>(sf_readf_double(sound, both.data(), static_cast<sf_count_t>(both.size() / 2))));
    for (size_t i = 0; i < both.size(); i += 2) {
        track.words.push_back(both[i]);
        track.others.push_back(both[i + 1]);
    }
}

void tellLoudness(const Soundtrack& track, std::vector<std::string>& all) {
    Signal whole = track.whole();
    if (double loud = wholeLoudness(whole); loud > mostAsAWhole)
        all.push_back("is " + inWords(loud, 1) + " LUFS loud as a whole, not " + inWords(mostAsAWhole));
    auto moment = loudestMoment(whole);
    if (moment.loudness <= mostForAMoment) return;
    std::set<std::string> names;
    for (auto& note : track.notes)
        if (isSound(note) && note.what != "music" && note.at < moment.at + 0.4 && note.at + note.seconds > moment.at)
            names.insert(note.name);
    all.push_back("is " + inWords(moment.loudness, 1) + " LUFS loud at " + inWords(moment.at, 1) + " s, not " +
                  inWords(mostForAMoment) + ":");
    for (auto& name : names) all.back() += " " + name;
}

void tellRepeats(const Soundtrack& track, std::vector<std::string>& all) {
    std::map<std::string, std::vector<double>> starts;
    for (auto& note : track.notes)
        if (isSound(note) && note.thing != "loops") starts[note.name].push_back(note.at);
    for (auto& [name, times] : starts) {
        std::ranges::sort(times);
        long most = 0;
        for (auto first = times.begin(); first != times.end(); ++first)
            most = std::max(most, std::upper_bound(first, times.end(), *first + 60) - first);
        if (most > mostInAMinute) all.push_back("repeats " + name + " " + std::to_string(most) + " times in a minute");
    }
}

void tellWords(const Soundtrack& track, std::vector<std::string>& all) {
    for (auto& note : track.notes) {
        if (note.what != "word") continue;
        if (double lead = track.lead(note); lead < leastLead)
            all.push_back("drowns the word " + note.name + " at " + inWords(note.at, 1) + " s: it is " + inWords(lead, 1) +
                          " dB louder than the rest, not " + inWords(leastLead));
    }
}

/// A touch has to be heard, and so has the end of a carrying. A finger on an empty place takes nothing up.
void tellSilence(const Soundtrack& track, std::vector<std::string>& all) {
    std::map<std::string, std::pair<int, int>> silent;  // and how often it was tried
    std::string thing;
    bool isCarried = false;
    for (auto& note : track.notes) {
        if (note.what == "move") isCarried = true;
        if (note.what == "touch") thing = note.thing, isCarried = false;
        if (thing.empty() || (note.what != "touch" && (note.what != "lift" || !isCarried))) continue;
        bool isAnswered = std::ranges::any_of(track.notes, [&](auto& sound) {
            return isSound(sound) && sound.what != "music" && sound.at >= note.at && sound.at < note.at + answersWithin;
        });
        auto& [count, tries] = silent[thing + (note.what == "touch" ? " when touched" : " when let go")];
        count += !isAnswered;
        tries++;
    }
    for (auto& [what, counts] : silent)
        if (counts.first > 0)
            all.push_back("is silent: " + what + ", " + std::to_string(counts.first) + " of " + std::to_string(counts.second) +
                          " times");
}

/// The scripted child touches as soon as it may, so what lies between its touches is the game's own.
void tellWaits(const Soundtrack& track, std::vector<std::string>& all) {
    std::string waits;
    double before = 0;
    for (auto& note : track.notes) {
        if (isSound(note) || note.name == "MiniGame") continue;
        if (note.what == "touch" && note.at - before > longestWait)
            waits += (waits.empty() ? " " : ", ") + inWords(note.at - before) + " s from " + inWords(before) + " s on";
        before = note.at;
    }
    if (!waits.empty()) all.push_back("lets the child wait:" + waits);
}

}  // namespace

Signal Soundtrack::whole() const {
    Signal sum = others;
    std::ranges::transform(sum, words, sum.begin(), std::plus());
    return sum;
}

double Soundtrack::lead(const Note& word) const {
    double end = word.at + word.seconds;
    return evenLoudness(part(words, word.at, end)) - evenLoudness(part(others, word.at, end));
}

std::vector<Soundtrack> readSoundtracks(const std::filesystem::path& file) {
    SF_INFO info{};
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> sound(sf_open((file.string() + ".wav").c_str(), SFM_READ, &info), sf_close);
    if (!sound || info.channels != 2) throw std::runtime_error(file.string() + ".wav is no sound of a play");
    std::vector<Soundtrack> all;
    double begun = 0;
    for (auto& line : split(readText(file.string() + ".txt"), '\n')) {
        Note note = readNote(line, 0);
        if (note.what == "begin") {
            all.push_back({.play = note.name});
            begun = note.at;
        } else if (note.what == "end") {
            readSamples(sound.get(), all.back(), begun, note.at);
        } else if (!note.what.empty()) {
            all.back().notes.push_back(readNote(line, begun));
        }
    }
    for (auto& track : all) std::ranges::stable_sort(track.notes, {}, &Note::at);
    return all;
}

std::vector<std::string> faults(const Soundtrack& track) {
    std::vector<std::string> all;
    tellLoudness(track, all);
    tellRepeats(track, all);
    tellWords(track, all);
    tellSilence(track, all);
    tellWaits(track, all);
    return all;
}
