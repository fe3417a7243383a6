/*
 * Keeps a collider off for the first second, then switches it on and off by turns, each for the
 * same pause.
 */
#include "games/arcade/party/computer_sense.h"

#include "engine/collider.h"

Routine ComputerSense::watchAndDoze() {
    beAwake(false);
    co_await seconds(1);
    for (bool isAwake = true;; isAwake = !isAwake) {
        beAwake(isAwake);
        co_await seconds(pause);
    }
}

void ComputerSense::beAwake(bool isAwake) { get<Collider>()->setOn(isAwake); }
