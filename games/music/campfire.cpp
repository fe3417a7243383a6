#include "games/music/campfire.h"

#include <ranges>

#include "core/sound_manager/sound_manager.h"

constexpr float hidden = 2.6f;  // so far below the hill's top nobody is seen

void Campfire::started() {
    for (auto& one : friends | std::views::drop(present)) one->setPosition(one->position() - Vec2{0, hidden});
}

void Campfire::dance() {
    isDancing = true;
    for (auto& one : friends | std::views::take(present)) one->play("dance");
    if (present == static_cast<int>(friends.size())) return;
    auto guest = friends[present++];
    play(steps);
    guest->play("walk");
    move(guest, guest->position() + Vec2{0, hidden}, 0.9f).then([this, guest] { guest->play(isDancing ? "dance" : "idle"); });
}

void Campfire::listen() {
    isDancing = false;
    for (auto& one : friends | std::views::take(present)) one->play("idle");
}
