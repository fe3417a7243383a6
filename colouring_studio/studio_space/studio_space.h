#pragma once
#include "colouring_studio/lanes/lane_game.h"

namespace colouring_studio {

/// The monster that the child has coloured, on a firework.
class PlayerRocket : public LanePlayer {
public:
    COMPONENT(PlayerRocket, LanePlayer, collectParticle)
    Ref<Object> collectParticle;  ///< where a star was
    Event<Ref<Object>> onStarCollected;

    void contactBegan(Collider& other) override;

protected:
    float wayDown() const override { return 1.8f; }
};

/// A night of fireworks. The monster catches stars, and lands where its friends celebrate.
class SpaceRunGame : public LaneGame {
public:
    MANAGER(SpaceRunGame, LaneGame, camera, starTemplate, station, landing, hat, friends)
    Ref<Object> camera, starTemplate, station;
    AudioClip landing;
    Ref<Object> hat;                     ///< a template, for who rides
    std::vector<Ref<Animator>> friends;  ///< who wait at the station
    std::vector<Ref<Object>> stars;
    Ref<PlayerRocket> playerRocket;

    GameCategory gameCategory() const override { return GameCategory::monster; }
    void removeStar(Ref<Object> star);

protected:
    void initialize() override;
    void onResume() override;
    void sendThings() override;
    void goHome() override { run(land()); }

private:
    Routine land();
};

}  // namespace colouring_studio
