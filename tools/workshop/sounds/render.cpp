#include "tools/workshop/sounds/render.h"

#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <fstream>
#include <iostream>
#include <map>
#include <syncstream>

#include "engine/fingerprint.h"
#include "engine/lines.h"
#include "tools/workshop/parallel.h"
#include "tools/workshop/project.h"
#include "tools/workshop/sounds/loudness.h"
#include "tools/workshop/sounds/measure.h"
#include "tools/workshop/sounds/ogg.h"

namespace fs = std::filesystem;

namespace {

/// Stands for all code that has a say in how sounds are made: when it changes, all are made anew.
uint64_t codeFingerprint() {
    std::vector<fs::path> files;
    for (auto& entry : fs::directory_iterator(projectFolder() / "tools/workshop/sounds")) {
        std::string name = entry.path().stem().string();
        if (name != "measure" && name != "commands" && !name.ends_with("_test")) files.push_back(entry.path());
    }
    std::ranges::sort(files);
    uint64_t print = fingerprint("");
    for (auto& file : files) print = fingerprint(readText(file), print);
    return print;
}

std::string keyOf(const SoundJob& job, uint64_t code) {
    std::string rest = job.name + " " + std::to_string(job.level) + " " + std::to_string(job.spread) + " ";
    return inHex(fingerprint(rest + job.needs, code));
}

/// Finished sounds by their keys, for all folders of the project on this machine.
fs::path cacheFolder() {
    const char* cache = std::getenv("XDG_CACHE_HOME");
    const char* home = std::getenv("HOME");
    return (cache ? fs::path(cache) : fs::path(home ? home : "/tmp") / ".cache") / "workshop-sounds";
}

/// Keeps sounds for a month; one that is still wanted is then made again.
void tidyCache() {
    auto old = fs::file_time_type::clock::now() - std::chrono::days(30);
    for (auto& entry : fs::directory_iterator(cacheFolder()))
        if (std::error_code gone; entry.last_write_time(gone) < old) fs::remove(entry.path(), gone);
}

void write(const fs::path& file, const std::string& bytes) {
    fs::path besides = file.string() + "." + std::to_string(getpid());
    if (!(std::ofstream(besides, std::ios::binary) << bytes << std::flush))
        throw ContentError(file.string() + " cannot be written");
    fs::rename(besides, file);
}

void warn(const SoundJob& job, const Signal& sound) {
    if (!job.isEffect()) return;
    for (auto& fault : faults(measure(sound, job.isLoop()), job.feels))
        std::osyncstream(std::cerr) << job.file << ":" << job.line << ": " << job.name << " " << fault << "\n";
}

/// The keys of the sounds in a folder, by their names.
using Made = std::map<std::string, std::string>;

Made readMade(const fs::path& list) {
    Made made;
    std::ifstream in(list);
    for (std::string name, key; in >> name >> key;) made[name] = key;
    return made;
}

void writeMade(const fs::path& list, const Made& made) {
    std::string text;
    for (auto& [name, key] : made) text += name + " " + key + "\n";
    write(list, text);
}

}  // namespace

Signal finished(const SoundJob& job) {
    try {
        Signal sound = job.make();
        if (highest(sound) == 0) throw std::invalid_argument("it is silent");
        return evened(std::move(sound), job.kind(), job.level);
    } catch (const ContentError&) {
        throw;
    } catch (const std::exception& error) {
        throw ContentError(job.file, job.line, job.name + ": " + error.what());
    }
}

std::string coded(const SoundJob& job, const Signal& sound) {
    return toOgg({sound.begin(), sound.end()}, {.spread = static_cast<float>(job.spread), .isLoop = job.isLoop()});
}

void renderSounds(const fs::path& project, const fs::path& folder) {
    auto jobs = allSounds(project);
    fs::path list = folder / "made.txt";
    Made before = readMade(list), made;
    uint64_t code = codeFingerprint();
    std::vector<std::pair<const SoundJob*, std::string>> todo;
    for (auto& job : jobs) {
        std::string key = keyOf(job, code);
        bool isMade = before[job.name] == key && fs::exists(folder / (job.name + ".ogg"));
        made[job.name] = isMade ? key : "unfinished";
        if (!isMade) todo.emplace_back(&job, key);
    }
    for (auto& [name, key] : before)
        if (!made.contains(name)) fs::remove(folder / (name + ".ogg"));
    if (made == before && todo.empty()) return;
    // When this run is cut short, the next one must not take new files for those of the old texts.
    fs::create_directories(folder);
    writeMade(list, made);

    fs::create_directories(cacheFolder());
    tidyCache();
    // The first English word waits for a program that reads them all; the others come when it is done.
    auto english =
        std::ranges::stable_partition(todo, [](auto& each) { return !each.first->name.starts_with("words/english/"); });
    if (!english.empty()) std::swap(todo.front(), english.front());
    for (auto& [job, key] : todo) fs::create_directories((folder / job->name).parent_path());
    std::atomic<int> rendered = 0;
    inParallel(todo.size(), [&](size_t i) {
        auto& [job, key] = todo[i];
        fs::path cached = cacheFolder() / (key + ".ogg");
        if (!fs::exists(cached)) {
            Signal sound = finished(*job);
            warn(*job, sound);
            write(cached, coded(*job, sound));
            rendered++;
        }
        fs::copy_file(cached, folder / (job->name + ".ogg"), fs::copy_options::overwrite_existing);
    });
    for (auto& [job, key] : todo) made[job->name] = key;
    writeMade(list, made);
    std::cout << jobs.size() << " sounds, " << rendered << " of them new\n";
}
