/*
 * Thins out sounds that are asked for too often, either by the time since the same clip last began
 * or by whether anything began in this frame.
 */
#include "core/sound_manager/sparing.h"

#include <map>

#include "core/sound_manager/sound_manager.h"
#include "engine/ear.h"
#include "engine/game.h"

void playApart(const AudioClip& clip, float seconds) {
    static std::map<std::string, double> begun;
    double now = gameSeconds();
    auto [last, isFirst] = begun.try_emplace(clip.name(), now);
    // With a gap of 0.25 and a last start at 10, a call at 10.1 is left out and one at 10.25
    // plays. Calls left out don't move the start, so steady wiping gives a steady rhythm.
    bool isSoon = now >= last->second && now < last->second + seconds;  // tests begin time anew
    if (!isFirst && isSoon) return;
    last->second = now;
    play(clip, {.overlaps = true});
}

void playUnlessAnswered(const AudioClip& clip) {
    if (frameOfLastSound() != frameCount()) play(clip, {.overlaps = true});
}
