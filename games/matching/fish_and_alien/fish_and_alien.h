#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "games/matching/fish_or_alien.h"

namespace fish_and_alien {

/// A creature that waits in the tube for a place of its kind.
class Passenger : public FishOrAlien {
public:
    COMPONENT(Passenger, FishOrAlien)
    void released() override;
};

/// A bubble for a fish, or a UFO for an alien. When all are taken, a tap sends it off.
class BubbleOrUfo : public Drop {
public:
    COMPONENT(BubbleOrUfo, Drop, habitat, seat)
    Habitat habitat = Habitat::water;
    Vec2 seat;  ///< where its creature sits, as seen from here
    bool isFilled = false;
    bool hasLeft = false;

    void take(Ref<Passenger> creature);
    void pressed() override;
};

class FishAndAlienGame : public MiniGameManager {
public:
    MANAGER(FishAndAlienGame, MiniGameManager, fishTemplate, alienTemplate, ufos, bubbles, tube, tapHand, fishHand, alienSounds,
            fishSounds, inEachRound, tubeSound)
    Ref<Passenger> fishTemplate, alienTemplate;
    std::vector<Ref<BubbleOrUfo>> ufos, bubbles;
    std::vector<Ref<Passenger>> arrivals;  ///< in the order in which they come
    Ref<Object> tube, tapHand;
    Ref<SlidingHand> fishHand;  ///< shows the way of a fish, `hand` that of an alien
    bool canLeave = false;      ///< all are placed, and taps send them off
    int tapCount = 0;
    std::vector<AudioClip> alienSounds, fishSounds;
    int inEachRound = 4;
    AudioClip tubeSound;

    void started() override;
    void placed(Habitat habitat);
    void dropComplete();
    void tapped(BubbleOrUfo& place);
    std::string mistakeInScene() const override;

private:
    HelpingHand::Move nextMove() override;
    Routine story();
    void deal();
    void sendOff(BubbleOrUfo& place);
    std::vector<Ref<Passenger>> ofRound(int round) const;
    Routine bringRound(int round);
    Routine blink(Ref<SlidingHand> hand, Ref<BubbleOrUfo> place);
    bool hasPlaced[2] = {false, false};  ///< for each habitat
    int blinking = 0;                    ///< hands that come and go
};

}  // namespace fish_and_alien
