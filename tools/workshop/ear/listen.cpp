#include <algorithm>
#include <iomanip>
#include <iostream>
#include <mutex>

#include "engine/lines.h"
#include "tools/workshop/command.h"
#include "tools/workshop/ear/soundtrack.h"
#include "tools/workshop/parallel.h"
#include "tools/workshop/project.h"
#include "tools/workshop/run.h"
#include "tools/workshop/sounds/loudness.h"

namespace fs = std::filesystem;

namespace {

/// The test program lies beside this one. What it says lies in `said` in the folder.
void runTests(const WorkFolder& folder, const std::string& option) {
    std::string tests = fs::read_symlink("/proc/self/exe").parent_path() / "tests";
    runProgram({"env", "EAR=" + (folder / "ear").string(), "SDL_VIDEODRIVER=offscreen", "SDL_AUDIODRIVER=dummy", tests, option},
               folder.path);
}

/// The tests that play a game, `CarDash.PlaysToItsReward`, of games with one of these words in their names.
std::vector<std::string> playsOf(const Words& games) {
    WorkFolder folder;
    runTests(folder, "--gtest_list_tests");
    std::vector<std::string> plays;
    std::string suite;
    for (auto& line : split(readText(folder / "said"), '\n')) {
        if (line.ends_with('.')) suite = line;
        bool isWanted = games.empty() || std::ranges::any_of(games, [&](auto& game) { return suite.find(game) != suite.npos; });
        if (isWanted && line.starts_with("Plays")) plays.push_back(suite + split(line, '#')[0]);
    }
    return plays;
}

void tell(const std::vector<Soundtrack>& tracks) {
    static std::mutex mutex;
    for (auto& track : tracks) {
        auto all = faults(track);
        Signal whole = track.whole();
        std::lock_guard guard(mutex);
        std::cout << std::fixed << std::setprecision(1) << track.play << "  " << wholeLoudness(whole) << " LUFS, at most "
                  << loudestMoment(whole).loudness << ", " << std::setprecision(0)
                  << static_cast<double>(whole.size()) / sampleRate << " s\n";
        for (auto& fault : all) std::cout << "    " << fault << "\n";
        std::cout << std::flush;
    }
}

void listen(const Words& words) {
    if (words.size() == 1 && fs::exists(words[0] + ".txt")) return tell(readSoundtracks(words[0]));
    auto plays = playsOf(words);
    if (plays.empty()) throw std::runtime_error("no test plays such a game");
    constexpr size_t atOnce = 2;  // each takes a processor, and much memory at its end
    inParallel(
        plays.size(),
        [&](size_t i) {
            WorkFolder folder;
            try {
                runTests(folder, "--gtest_filter=" + plays[i]);
            } catch (std::exception&) {
                std::cout << plays[i] + " fails as a test\n";
            }
            tell(readSoundtracks(folder / "ear"));
        },
        atOnce);
}

const Command listenCommand(
    "listen", "[GAME...] | FILE",
    "lets the scripted child play, and tells what is too loud, repeats too often, drowns words or answers no "
    "touch; also of a FILE that was written with EAR=FILE",
    listen);

}  // namespace
