#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"

namespace balloon_feeding {

/// A balloon with a hungry friend. Its stars say how much food belongs to it.
class HotAirBalloon : public Drop {
public:
    COMPONENT(HotAirBalloon, Drop)
    int starsLit = 0;
    Ref<Object> player;

    void act(const std::string& state);
};

/// Some foods of one kind that the child carries together. They are its children.
class FoodGroup : public Drag {
public:
    COMPONENT(FoodGroup, Drag)
    Ref<HotAirBalloon> drop;

    void arrive();
    void released() override;
    bool fits(const HotAirBalloon& balloon) const;

private:
    Routine feed();
};

/// Four rounds, each a little higher in the sky.
class BalloonFeedingGame : public MiniGameManager {
public:
    MANAGER(BalloonFeedingGame, MiniGameManager, balloons, clouds, stars, thoughtFoodPictures, players, thoughtFoodTemplate,
            thoughtFoodParent, round, bg, yaySound, byeByeSound, appearSound, helloSound, boingSound, balloonPopSound, biteSound)
    /// They hang in the objects that move them, so that a balloon can swell while it bobs.
    std::vector<Ref<HotAirBalloon>> balloons;
    std::vector<Ref<Object>> clouds, stars, players;
    std::vector<Picture> thoughtFoodPictures;
    Ref<Object> thoughtFoodTemplate, thoughtFoodParent;
    int counter = 0;  ///< groups delivered in this round
    int round = 4;
    Ref<Object> bg;
    bool isBobbing = true;    ///< the balloons go on bobbing
    bool playHiSound = true;  ///< the first stars are still to come
    int noOfStar[2] = {};
    std::vector<int> food;  ///< one for each round
    Ref<FoodGroup> thoughtFoodParents[2];
    AudioClip yaySound, byeByeSound, appearSound, helloSound, boingSound, balloonPopSound, biteSound;

    void started() override;
    void delivered(Ref<HotAirBalloon> to);

protected:
    HelpingHand::Move nextMove() override;

private:
    void howManyStarsToActivate();
    void playerInstantiate();
    void resetGame();
    Routine endGame();
    void bob();
    Routine raiseBalloons();
    Routine balloonAnimationWork(int balloonNumber, float yPos, float time);
    Routine starActivateDeactivate(bool status, float time, float scale);
    Routine bringClouds();
    Ref<FoodGroup> thoughtFoodInstantiate(Ref<Object> cloud, int count);
    Routine starSet();
    RoutineHandle bobbing[2];
};

}  // namespace balloon_feeding
