#pragma once
#include "games/mazes/walk_game.h"

namespace sleep_walk {

/// Tuvo walks home in his sleep.
class SleepWalkGame : public WalkGameManager {
public:
    COMPONENT(SleepWalkGame, WalkGameManager, snoringSound, walkEffectSound, bed)
    Ref<Object> bed;  ///< where he has come from and will be again
    AudioClip snoringSound, walkEffectSound;

    void started() override;
    void act(Movement movement) override;
    void setOut(float delay) override;
    void onGameEnd() override;

private:
    Routine goToBed();
    bool isOnTheWay = false;  ///< has made its first step
};

/// What he dreams of. Before a hole it is the shape that is missing. A touch bursts the bubble, and another dream comes.
class TuvoDream : public Component {
public:
    COMPONENT(TuvoDream, Component, dreams, dream, burst)
    std::vector<Picture> dreams;
    Ref<Sprite> dream;
    AudioClip burst;

    void started() override { dreamOf({}); }
    void frame() override;
    void pressed() override;

private:
    /// Of anything, where nothing is missing.
    void dreamOf(const Picture& missing);
    Picture lastMissing;
    bool isGone = false;
};

/// Pictures that run down, one behind the other, and begin again at the top.
class FallingWater : public Component {
public:
    COMPONENT(FallingWater, Component, speed)
    float speed = 1;

    void started() override;
    void frame() override;

private:
    Vec2 top;
    float bottom = 0;
};

}  // namespace sleep_walk
