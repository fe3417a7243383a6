#include "games/music/campfire.h"

#include <ranges>

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

constexpr float hidden = 4.4f;  // so far below the hill's top nobody is seen

void Campfire::started() {
    for (auto& one : friends | std::views::drop(present)) {
        one->setPosition(one->position() - Vec2{0, hidden});
        one->object().hide();
    }
}

void Campfire::stoke() { scaleTo(fire, 1 + 0.16f * static_cast<float>(present - 1), 0.8f).ease(Ease::backOut); }

void Campfire::hear() {
    if (festival->isShown()) return leap();
    auto one = friends.at(nextToClap++ % static_cast<size_t>(present));
    if (isDancing) {
        if (!motion::isAnyRunning(stage)) punchScale(stage, {0.12f, 0.2f}, 0.4f);
        if (!motion::isAnyRunning(one)) jump(one, one->position(), 1, 1, 0.45f);
        return;
    }
    if (one->state() != "clap") one->play("clap");
}

void Campfire::dance(int song) {
    isDancing = true;
    sung.insert(song);
    sparks->show();
    fire->hide();
    stage->play(songs.at(song));
    grounds->goTo(song);
    for (auto& one : friends | std::views::take(present)) one->play("dance");
    if (present == static_cast<int>(friends.size())) return;
    auto guest = friends[present++];
    play(steps);
    stoke();
    guest->object().show();
    guest->play("walk");
    guest->get<Collider>()->setOn(false);  // it comes up behind the buttons
    move(guest, guest->position() + Vec2{0, hidden}, 0.9f).then([this, guest] {
        guest->get<Collider>()->setOn(true);
        guest->play(isDancing ? "dance" : "idle");
    });
}

void Campfire::listen() {
    isDancing = false;
    sparks->hide();
    stage->play("rest");
    grounds->goTo(-1);
    fire->show();
    for (auto& one : friends | std::views::take(present)) one->play("idle");
}

/// One after the other, each with a firework above it.
void Campfire::leap() {
    auto& all = festival->child("Stars")->children();
    auto one = all[static_cast<size_t>(heard++) % all.size()];
    one->get<Animator>()->play("hop");
    if (heard % 2) copyAt(rocket, {one->position().x, 3.6f});
    auto friendly = friends.at(static_cast<size_t>(heard) % static_cast<size_t>(present));
    if (friendly->state() != "happy") friendly->play("happy");
}

Routine Campfire::celebrate() {
    constexpr int enough = 32;
    constexpr float patience = 9;
    sung.clear();
    heard = 0;
    fire->hide();
    festival->show();
    grounds->goTo(static_cast<int>(songs.size()));
    play(cheer);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    for (auto& one : friends | std::views::take(present)) one->play("happy");
    standstill.end();
    while (heard < enough && standstill.count() < patience) co_await nextFrame();
    play(cheer);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    for (auto& one : festival->child("Stars")->children()) one->get<Animator>()->play("spin");
    for (auto& one : friends | std::views::take(present)) one->play("dance");
    co_await seconds(4);
    festival->hide();
    listen();
}
