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

    void act(const std::string& state);
};

/// Some foods of one kind that the child carries together. They are its children.
class DragHotAirBaloon : public Drag {
public:
    COMPONENT(DragHotAirBaloon, Drag)
    Ref<DropHotAirBaloon> drop;

    void released() override;
    bool fits(const DropHotAirBaloon& balloon) const;

private:
    Routine feed();
};

/// Four rounds, each a little higher in the sky.
class SceneManagerHotAirBaloon : public MiniGameManager {
public:
    MANAGER(SceneManagerHotAirBaloon, MiniGameManager, baloons, clouds, stars, thoughtFoodSprite, players, thoughtFoodPrefab,
            thoughtFoodParent, round, bg, yaySound, byebyeSound, apearSound, helloSound, boingSound, boingLowSound,
            balloonPopSound, biteSound)
    /// They hang in the objects that move them, so that a balloon can swell while it bobs.
    std::vector<Ref<DropHotAirBaloon>> baloons;
    std::vector<Ref<Object>> clouds, stars, players;
    std::vector<Picture> thoughtFoodSprite;
    Ref<Object> thoughtFoodPrefab, thoughtFoodParent;
    int counter = 0;  ///< groups delivered in this round
    int round = 4;
    Ref<Object> bg;
    bool animStatus = true;  ///< the balloons go on bobbing
    bool endGame = false;
    bool playHiiSound = true;  ///< the first stars are still to come
    int noOfStar[2] = {};
    int food = -1;  ///< of this round
    Ref<DragHotAirBaloon> thoughtFoodParents[2];
    AudioClip yaySound, byebyeSound, apearSound, helloSound, boingSound, boingLowSound, balloonPopSound, biteSound;

    void started() override;
    void delivered(Ref<DropHotAirBaloon> to);

protected:
    HelpingHand::Move nextMove() override;

private:
    void HowManyStarToActive();
    void PlayerInstantiate();
    void ResetGame();
    void EndGame();
    void bob();
    Routine BaloonEntryRemove(float pos, float time);
    Routine BaloonAnimWork(int baloonNumber, float yPos, float time);
    Routine StarActiveDeactive(bool status, float time, float scale);
    Routine CloudEntryRemove(float pos, bool thoughtFoodInstantiate, float time);
    Routine ThoughtFoodInstantiate();
    Routine StarSet();
    RoutineHandle bobbing[2];
};

}  // namespace balloon_feeding
