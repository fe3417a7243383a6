#include "core/sound_manager/ensemble.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/in_step.h"

void Ensemble::join(const AudioClip& part) {
    if (isPlaying(part)) return;
    if (parts.empty()) begun = playedTime();
    parts.push_back(part);
    InStep withOthers(begun, bar);
    play(part, {.loops = true});
}

void Ensemble::leave(const AudioClip& part) {
    if (std::erase(parts, part)) hush(part);
}

bool Ensemble::isPlaying(const AudioClip& part) const { return std::ranges::find(parts, part) != parts.end(); }

float Ensemble::time() const { return parts.empty() ? 0 : static_cast<float>(playedTime() - begun); }

void Ensemble::disabled() {
    for (auto& part : std::exchange(parts, {})) hush(part);
}
