#pragma once
#include "core/hint_hand/helping_hand.h"
#include "core/mini_game/pop/balloon.h"
#include "petcare/pet_game.h"

namespace balloon_pop {

/// A balloon that pops under any finger that comes down on it or slides over it.
class BalloonTouch : public Balloon {
public:
    COMPONENT(BalloonTouch, Balloon, allBalloonSprites)
    std::vector<Picture> allBalloonSprites;
    void started() override;
    void frame() override;

private:
    bool blasted = false;
};

/// Lets balloons rise as long as the child pops them. After ten seconds without a finger it is over.
class BalloonPop : public Component {
public:
    COMPONENT(BalloonPop, Component, balloonPrefab)
    Ref<BalloonTouch> balloonPrefab;
    float time = 0;  ///< since the last touch
    void started() override;
    void frame() override;

private:
    Routine spawn();
};

/// Ten fingers play a tune on balloons, and the pet snaps at the scraps.
class SceneManagerBalloonPop : public PetGame {
public:
    MANAGER(SceneManagerBalloonPop, PetGame, petPlace, scrapPrefab, help)
    Ref<Object> petPlace;
    Ref<Object> scrapPrefab;  ///< what a balloon leaves
    Ref<HelpingHand> help;
    int count = 0;

    void Home() override;
    void gameOver();
    void started() override;

private:
    /// Who opened it.
    static std::string home();
    void popped(Vec2 place);
    Routine snapAt(Vec2 place);
    HelpingHand::Move nextMove();
    Ref<BalloonTouch> shown;  ///< by the hand
    Ref<Baby> pet;
    bool isSnapping = false;
};

}  // namespace balloon_pop
