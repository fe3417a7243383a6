/*
 * Adds two commands for the sounds of the project: one renders them into a folder, the other
 * measures them and prints numbers or broken rules. Both are set up as constants at namespace
 * level, each with the function that runs it.
 */
#include <algorithm>
#include <iomanip>
#include <iostream>

#include "tools/workshop/command.h"
#include "tools/workshop/parallel.h"
#include "tools/workshop/project.h"
#include "tools/workshop/sounds/measure.h"
#include "tools/workshop/sounds/render.h"

namespace {

void makeSounds(const Words& words) {
    if (words.size() != 1) throw WrongWords();
    renderSounds(projectFolder(), words[0]);
}

const Command sounds("sounds", "FOLDER", "makes all sounds of the app, as far as their texts have changed", makeSounds);

bool isWanted(const SoundJob& job, const Words& names) {
    // Without names only effects and loops are wanted. Otherwise any part of the full name will
    // do: `loops/` finds all loops.
    if (names.empty()) return job.isEffect();
    return std::ranges::any_of(names, [&](auto& name) { return job.name.find(name) != job.name.npos; });
}

void tellMeasures(const Words& names) {
    auto jobs = allSounds(projectFolder());
    std::erase_if(jobs, [&](auto& job) { return !isWanted(job, names); });
    std::vector<Measures> all(jobs.size());
    // Each task writes only its own place in a list of fixed size, so no lock is needed; printing
    // waits until all are done and keeps the order.
    inParallel(jobs.size(), [&](size_t i) { all[i] = measure(finished(jobs[i]), jobs[i].isLoop()); });
    for (size_t i = 0; i < jobs.size(); i++) {
        const SoundJob& job = jobs[i];
        if (!names.empty()) {
            std::cout << std::left << std::setw(20) << job.name << std::setprecision(3);
            for (auto& [name, value] : all[i]) std::cout << " " << name << " " << value;
            std::cout << "\n";
        }
        if (!job.isEffect()) continue;
        for (auto& fault : faults(all[i], job.feels)) std::cout << std::left << std::setw(20) << job.name << " " << fault << "\n";
    }
}

const Command measures("measure", "[NAME...]",
                       "the numbers of all sounds with these names in theirs; without a name, what breaks the rules of its feel",
                       tellMeasures);

}  // namespace
