#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"

namespace balloon_feeding {

/// A balloon with a hungry friend. Its stars say how much food belongs to it.
class DropHotAirBaloon : public Drop {
public:
    COMPONENT(DropHotAirBaloon, Drop)
    int noOfStarActivated = 0;
    Ref<Object> player;
    std::vector<Ref<Object>> gathered;  ///< one of each food, in the basket

    void act(const std::string& state);
};

/// Some foods of one kind that the child carries together. They are its children.
class DragHotAirBaloon : public Drag {
public:
    COMPONENT(DragHotAirBaloon, Drag)
    Ref<DropHotAirBaloon> drop;

    void arrive();
    void released() override;
    bool fits(const DropHotAirBaloon& balloon) const;

private:
    Routine feed();
};

/// Four rounds, each a little higher in the sky, up to a planet where all whom they met have a picnic.
class SceneManagerHotAirBaloon : public MiniGameManager {
public:
    MANAGER(SceneManagerHotAirBaloon, MiniGameManager, baloons, clouds, stars, thoughtFoodSprite, players, thoughtFoodPrefab,
            thoughtFoodParent, round, bg, yaySound, byebyeSound, apearSound, helloSound, boingSound, boingLowSound,
            balloonPopSound, biteSound, planet, blanket, alien)
    /// They hang in the objects that move them, so that a balloon can swell while it bobs.
    std::vector<Ref<DropHotAirBaloon>> baloons;
    std::vector<Ref<Object>> clouds, stars, players;
    std::vector<Picture> thoughtFoodSprite;
    Ref<Object> thoughtFoodPrefab, thoughtFoodParent;
    int counter = 0;  ///< groups delivered in this round
    int round = 4;
    Ref<Object> bg;
    Ref<Object> planet, blanket, alien;  ///< where they land, what is laid there for the food, and who comes over
    bool animStatus = true;              ///< the balloons go on bobbing
    bool playHiiSound = true;            ///< the first stars are still to come
    int noOfStar[2] = {};
    std::vector<int> food;  ///< one for each round
    Ref<DragHotAirBaloon> thoughtFoodParents[2];
    AudioClip yaySound, byebyeSound, apearSound, helloSound, boingSound, boingLowSound, balloonPopSound, biteSound;

    void started() override;
    void delivered(Ref<DropHotAirBaloon> to);

protected:
    HelpingHand::Move nextMove() override;

private:
    void HowManyStarToActive();
    void PlayerInstantiate();
    void gather(Ref<DropHotAirBaloon> balloon);
    void ResetGame();
    void hopTo(Ref<Object> one, Vec2 place, float size);
    Routine EndGame();
    void bob();
    Routine BaloonEntryRemove();
    Routine BaloonAnimWork(int baloonNumber, float yPos, float time);
    Routine StarActiveDeactive(bool status, float time, float scale);
    Routine CloudEntryRemove();
    Ref<DragHotAirBaloon> ThoughtFoodInstantiate(Ref<Object> cloud, int count);
    Routine StarSet();
    RoutineHandle bobbing[2];
};

}  // namespace balloon_feeding
