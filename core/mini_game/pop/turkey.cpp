#include "core/mini_game/pop/turkey.h"

#include "core/game_manager/game_manager.h"
#include "core/mini_game/pop/balloon.h"
#include "core/sound_manager/sound_manager.h"

namespace {
constexpr float turkeySize = 0.8f;
}

void TurkeyEgg::started() {
    turkeyCollider = turkey->get<Collider>();
    animator = get<Animator>();
    eggCollider = get<Collider>();
    turkey->hide();
    pathOut = placesOf(pathPointOut);
}

void TurkeyEgg::pressed() {
    eggCollider->setOn(false);
    play(eggCrack);
    animator->play("egg_break");
    run(hatch());
}

Routine TurkeyEgg::hatch() {
    co_await seconds(0.1f);
    turkey->show();
    co_await seconds(1);
    play(boingSound);
    fade(eggPiece1, 0, 0.7f);
    fade(eggPiece2, 0, 0.7f);
    scaleTo(turkey, Vec2{-turkeySize, turkeySize}, 0.5f);
    turkey->child(0)->get<Animator>()->play("run");
    co_await follow(turkey, pathOut, 1, false);
    turkeyCollider->setOn(true);
    turkey->child(0)->get<Animator>()->play("idle");
    turkey->setLocalScale(turkeySize);
}

// ---- The turkey

void Turkey::started() {
    run = true;
    boxCollider2D = get<Collider>();
    boxCollider2D->setOn(false);
    turkeyAnimator = object().child(0)->get<Animator>();
    path = placesOf(points);
}

void Turkey::pressed() {
    if (!std::exchange(run, false)) return;
    boxCollider2D->setOn(false);
    CountsAsPopped::gone = 0;
    Balloon::popped = 0;
    turkeyAnimator->play("run");
    follow(this, path, 4, false);
    play(chickenSound);
    Component::run(release({.balloon = egg, .from = this, .pictures = eggPictures, .size = {}, .spread = 0}, 0.1f));
}
