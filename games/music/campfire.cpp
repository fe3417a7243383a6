#include "games/music/campfire.h"

#include <ranges>

#include "core/sound_manager/sound_manager.h"

constexpr float hidden = 4.4f;  // so far below the hill's top nobody is seen

void Campfire::started() {
    for (auto& one : friends | std::views::drop(present)) {
        one->setPosition(one->position() - Vec2{0, hidden});
        one->object().hide();
    }
}

void Campfire::stoke() { scaleTo(fire, 1 + 0.16f * static_cast<float>(present - 3), 0.8f).ease(Ease::backOut); }

void Campfire::hear() {
    if (isDancing) {
        if (!motion::isAnyRunning(stage)) punchScale(stage, {0.06f, 0.1f}, 0.35f);
        return;
    }
    auto one = friends.at(nextToClap++ % static_cast<size_t>(present));
    if (one->state() != "clap") one->play("clap");
}

void Campfire::dance(int song) {
    isDancing = true;
    sparks->show();
    fire->hide();
    stage->play(songs.at(song));
    for (auto& one : friends | std::views::take(present)) one->play("dance");
    if (present == static_cast<int>(friends.size())) return;
    auto guest = friends[present++];
    play(steps);
    stoke();
    guest->object().show();
    guest->play("walk");
    move(guest, guest->position() + Vec2{0, hidden}, 0.9f).then([this, guest] { guest->play(isDancing ? "dance" : "idle"); });
}

void Campfire::listen() {
    isDancing = false;
    sparks->hide();
    stage->play("rest");
    fire->show();
    for (auto& one : friends | std::views::take(present)) one->play("idle");
}
