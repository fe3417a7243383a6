/*
 * Keeps the friends in one list, of which the first `present` are seen and the rest wait hidden.
 * Each dance brings in the next one until all have come.
 */
#include "games/music/campfire.h"

#include <ranges>

#include "core/sound_manager/sound_manager.h"

void Campfire::started() {
    for (auto& one : friends | std::views::drop(present)) one->object().hide();
}

void Campfire::dance() {
    isDancing = true;
    for (auto& one : friends | std::views::take(present)) one->play("dance");
    if (present == static_cast<int>(friends.size())) return;
    auto guest = friends[present++];
    Vec2 place = guest->position();
    play(steps);
    guest->object().show();
    guest->setPosition(place - Vec2{0, 2});
    guest->play("happy");
    // The song may have ended during the jump, so the guest decides only on landing.
    jump(guest, place, 1, 1, 0.6f).then([this, guest] { guest->play(isDancing ? "dance" : "idle"); });
}

void Campfire::listen() {
    isDancing = false;
    for (auto& one : friends | std::views::take(present)) one->play("idle");
}
