#pragma once
#include "core/hint_hand/helping_hand.h"
#include "core/mini_game/pop/balloon.h"
#include "core/motion/journey.h"
#include "petcare/pet_game.h"

namespace balloon_pop {

/// A balloon that pops under any finger that comes down on it or slides over it.
class PoppingBalloon : public Balloon {
public:
    COMPONENT(PoppingBalloon, Balloon, balloonPictures)
    std::vector<Picture> balloonPictures;
    void started() override;
    void frame() override;

private:
    bool blasted = false;
};

/// Lets balloons rise as long as the child pops them. After ten seconds without a finger it is over.
class BalloonPop : public Component {
public:
    COMPONENT(BalloonPop, Component, balloonTemplate)
    Ref<PoppingBalloon> balloonTemplate;
    float time = 0;  ///< since the last touch
    void started() override;
    void frame() override;

private:
    Routine spawn();
};

/// Ten fingers play a tune on balloons, and the pet snaps at the scraps.
class BalloonPopGame : public PetGame {
public:
    MANAGER(BalloonPopGame, PetGame, petPlace, scrapTemplate, help, journey)
    Ref<Object> petPlace;
    Ref<Object> scrapTemplate;  ///< what a balloon leaves
    Ref<HelpingHand> help;
    Ref<Journey> journey;
    int count = 0;

    void gameOver();
    void started() override;

private:
    void popped(Vec2 place);
    Routine snapAt(Vec2 place);
    HelpingHand::Move nextMove();
    Ref<PoppingBalloon> shown;  ///< by the hand
    Ref<Pet> pet;
    bool isSnapping = false;
};

}  // namespace balloon_pop
