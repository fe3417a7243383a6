#pragma once
#include "core/hint_hand/helping_hand.h"
#include "core/mini_game/pop/balloon.h"
#include "core/motion/journey.h"
#include "petcare/pet_game.h"

namespace balloon_pop {

/// A balloon that pops under any finger that comes down on it or slides over it.
class PoppingBalloon : public Balloon {
public:
    COMPONENT(PoppingBalloon, Balloon, allBalloonSprites)
    std::vector<Picture> allBalloonSprites;
    Ref<Object> guest;  ///< somebody who comes along in a basket below it
    void started() override;
    void pressed() override;
    void frame() override;

private:
    bool isUnder(Vec2 finger) const;
    bool blasted = false;
};

/// Lets balloons rise as long as the child pops them. After ten seconds without a finger it is over.
class BalloonPop : public Component {
public:
    COMPONENT(BalloonPop, Component, balloonPrefab)
    Ref<PoppingBalloon> balloonPrefab;
    float time = 0;  ///< since the last touch
    void started() override;
    void frame() override;

private:
    Routine spawn();
};

/// Ten fingers play a tune on balloons, and the pet snaps at the scraps. Some bring a friend, who stays for the party.
class SceneManagerBalloonPop : public PetGame {
public:
    MANAGER(SceneManagerBalloonPop, PetGame, petPlace, scrapPrefab, help, journey, guest, lawn, friends)
    Ref<Object> petPlace;
    Ref<Object> scrapPrefab;  ///< what a balloon leaves
    Ref<HelpingHand> help;
    Ref<Journey> journey;
    Ref<Object> guest;                 ///< in a basket
    Ref<Object> lawn;                  ///< where they dance
    std::vector<std::string> friends;  ///< who comes, one after the other
    std::vector<Ref<Animator>> guests;
    int count = 0;

    /// Hangs the next friend below a balloon, if there is one who waits.
    void invite(PoppingBalloon& balloon);
    /// The balloon is gone, and its friend lands.
    void welcome(Ref<Object> guest);

    void returnHome() override;
    Routine gameOver();
    void started() override;

private:
    /// Who opened it.
    static std::string home();
    Routine land(Ref<Object> guest);
    void popped(Vec2 place);
    Routine snapAt(Vec2 place);
    HelpingHand::Move nextMove();
    Ref<PoppingBalloon> shown;  ///< by the hand
    Ref<Pet> pet;
    bool isSnapping = false;
    int rising = 0;  ///< balloons so far
};

}  // namespace balloon_pop
