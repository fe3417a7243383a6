/*
 * The egg hatches in a timed routine that ends with a turkey ready for its own tap, which starts
 * its run and a release() of eggs from wherever it is.
 */
#include "core/mini_game/pop/turkey.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"

void TurkeyEgg::pressed() {
    // Off before the routine starts, so that a second tap can't run hatch() twice.
    get<Collider>()->setOn(false);
    play(eggCrack);
    get<Animator>()->play("egg_break");
    run(hatch());
}

Routine TurkeyEgg::hatch() {
    constexpr float turkeySize = 0.8f;
    co_await seconds(0.1f);
    turkey->show();
    co_await seconds(1);
    play(boingSound);
    fade(eggPiece1, 0, 0.7f);
    fade(eggPiece2, 0, 0.7f);
    scaleTo(turkey, Vec2{-turkeySize, turkeySize}, 0.5f);
    auto movements = turkey->child(0)->get<Animator>();
    movements->play("run");
    co_await follow(turkey, placesOf(pathPointOut), 1, false);
    turkey->get<Collider>()->setOn(true);
    movements->play("idle");
    turkey->setLocalScale(turkeySize);
}

void Turkey::pressed() {
    get<Collider>()->setOn(false);
    // Turkey::created() is empty, so the counts start anew here.
    CountsAsPopped::gone = 0;
    Balloon::popped = 0;
    object().child(0)->get<Animator>()->play("run");
    follow(this, placesOf(points), 4, false);
    play(chickenSound);
    // The empty size is zero, which makes release() keep the template's scale.
    run(release({.balloon = egg, .from = this, .pictures = eggPictures, .size = {}, .spread = 0}, 0.1f));
}
