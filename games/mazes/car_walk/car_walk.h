#pragma once
#include "games/mazes/walk_game.h"

namespace car_walk {

/// Tuvo drives home.
class SceneManagerCarWalk : public WalkGameManager {
public:
    COMPONENT(SceneManagerCarWalk, WalkGameManager, carStart, carrunning)
    AudioClip carStart, carrunning;

    void started() override;
    void AnimateTuvo(Movement movement) override;
    void setOut(float delay) override;
    void halt() override;
    void flowDown(Ref<Object> waterfall, Vec2 target) override;
    void OnGameEnd() override;

protected:
    void caughtUp() override;
};

}  // namespace car_walk
