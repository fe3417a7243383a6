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

    void started() override { dreamOf(randomOf(dreams)); }
    void frame() override;
    void pressed() override;

private:
    void dreamOf(const Picture& thing);
    Picture lastMissing;
    bool isGone = false;
};

/// Pictures that run along their own upright, one behind the other, and begin again at the top.
class FallingWater : public Component {
public:
    COMPONENT(FallingWater, Component, speedY, dirY)
    float speedY = 1, dirY = -1;
    std::vector<Ref<Object>> childs;
    Vec2 topPlace, bottomPlace;

    void started() override;
    void frame() override;
};

}  // namespace sleep_walk
