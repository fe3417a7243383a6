#include "core/sound_manager/ensemble.h"

#include "core/sound_manager/in_beat.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/in_step.h"

void Ensemble::join(const AudioClip& part) {
    if (isPlaying(part)) return;
    if (parts.empty()) begun = playedTime() - (isOverMusic ? mixer.music().position() : 0);
    parts.push_back(part);
    InStep withOthers(begun, bar);
    play(part, {.loops = true});
}

void Ensemble::leave(const AudioClip& part) {
    if (std::erase(parts, part)) hush(part);
}

bool Ensemble::isPlaying(const AudioClip& part) const { return std::ranges::find(parts, part) != parts.end(); }

float Ensemble::time() const { return parts.empty() ? 0 : static_cast<float>(playedTime() - begun); }

void Ensemble::lead(Ref<Animator> player, const std::string& movement) {
    player->playFrom(movement, time());
    std::erase_if(players, [&](auto& one) { return one.animator == player; });
    players.push_back({player, movement});
}

void Ensemble::frame() {
    std::erase_if(players, [this](auto& one) {
        if (!one.animator) return true;
        bool goesOn = !parts.empty() && one.animator->state() == one.movement;
        if (goesOn)
            keepInBeat(*one.animator, playedTime() - begun, one.animator->length());
        else
            one.animator->speed = 1;
        return !goesOn;
    });
}

void Ensemble::disabled() {
    for (auto& part : std::exchange(parts, {})) hush(part);
}
