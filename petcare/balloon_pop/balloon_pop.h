#pragma once
#include "core/hint_hand/helping_hand.h"
#include "core/hint_hand/standstill.h"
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
};

/// Ten fingers play a tune on balloons, and the pet snaps at the scraps. After ten seconds without a finger it is over.
class BalloonPopGame : public PetGame {
public:
    MANAGER(BalloonPopGame, PetGame, balloonTemplate, petPlace, scrapTemplate, help, journey)
    Ref<PoppingBalloon> balloonTemplate;
    Ref<Object> petPlace;
    Ref<Object> scrapTemplate;  ///< what a balloon leaves
    Ref<HelpingHand> help;
    Ref<Journey> journey;

    void started() override;
    void frame() override { untouched = standstill.count(); }

private:
    Routine letBalloonsRise();
    void gameOver();
    void popped(Vec2 place);
    Routine snapAt(Vec2 place);
    HelpingHand::Move nextMove();
    Ref<PoppingBalloon> shown;  ///< by the hand
    Ref<Pet> pet;
    Standstill standstill;
    float untouched = 0;  ///< seconds
    bool isSnapping = false;
};

}  // namespace balloon_pop
