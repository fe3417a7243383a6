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
    MANAGER(SpaceRunGame, LaneGame, gameCamera, stars, spaceStation, starsTop, starsBottom, monsterCreatePos1, monsterCreatePos2,
            starSpeed, monsterSpeed, spaceLanding, monsterIntervalTime, starsIntervalTime, hat, friends)
    Ref<Object> gameCamera;
    Ref<Object> stars;  ///< a template
    Ref<Object> spaceStation;
    Ref<Object> starsTop, starsBottom;
    Ref<Object> monsterCreatePos1, monsterCreatePos2;
    float starSpeed = 5, monsterSpeed = 10;  ///< seconds in which they cross the view
    AudioClip spaceLanding;
    float monsterIntervalTime = 9, starsIntervalTime = 1.6f;
    Ref<Object> hat;                     ///< a template, for who rides
    std::vector<Ref<Animator>> friends;  ///< who wait at the station
    std::vector<Ref<Object>> allStars;
    Ref<PlayerRocket> playerRocket;

    colouring_studio::GameCategory gameCategory() const override { return colouring_studio::GameCategory::Monster; }
    void removeStar(Ref<Object> star);

protected:
    void initialize() override;
    void onResume() override;
    Visits visits() const override {
        return {{monsterCreatePos1, monsterCreatePos2}, monsterSpeed, monsterIntervalTime, "SlowMove"};
    }
    float thingsInterval() const override { return starsIntervalTime; }
    void sendThings() override;
    void goHome() override { run(playerToSpaceStation()); }

private:
    Routine playerToSpaceStation();
};

}  // namespace colouring_studio
