/*
 * Makes the walk of its base class a drive, with engine sounds for setting out and halting, music
 * once caughtUp is called, and a nearer view at the end.
 */
#pragma once
#include "games/mazes/walk_game.h"

namespace car_walk {

/// Tuvo drives home.
class CarWalkGame : public WalkGameManager {
public:
    COMPONENT(CarWalkGame, WalkGameManager, drivingMusic, carStart, carRunning)
    AudioClip drivingMusic, carStart, carRunning;

    void started() override;
    void act(Movement movement) override;
    void setOut(float delay) override;
    void halt() override;
    void flowDown(Ref<Object> waterfall, Vec2 target) override;
    void onGameEnd() override;

protected:
    void caughtUp() override;
};

}  // namespace car_walk
