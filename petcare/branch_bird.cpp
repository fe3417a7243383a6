/*
 * Sends a bird round and round: flyIntoScene() ends with `sits` set, a tap starts flyOut(), and
 * that starts flyIntoScene() again.
 */
#include "petcare/branch_bird.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"

Routine BranchBird::flyIntoScene(float delay) {
    setPosition(flyOutPlace->position());
    co_await seconds(delay);
    get<Animator>()->play("fly");
    co_await move(this, sitPlace->position(), 2);
    get<Animator>()->play("idle");
    sits = true;
}

void BranchBird::tapped() {
    // The first tap clears the flag, so taps during the flight start no second routine.
    if (std::exchange(sits, false)) run(flyOut());
}

Routine BranchBird::flyOut() {
    ::play(AudioClip("bird"), {.overlaps = true});
    get<Animator>()->play("happy");
    co_await seconds(0.7f);
    get<Animator>()->play("fly");
    co_await move(this, flyOutPlace->position(), 2);
    run(flyIntoScene(7));
}
