#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace spooky_numbers {

/// Rides in a pumpkin and keeps all it is given, except for sweets.
class PumpkinRider : public Component {
public:
    COMPONENT(PumpkinRider, Component, mask, cap, sticker, balloon, balloonWithString, mouth, pumpkin, figure, frontWheel,
              backWheel)
    Ref<Sprite> mask, cap, sticker, balloon;  ///< without a picture until they are given
    Ref<Object> balloonWithString;            ///< hidden until then
    Ref<Object> mouth;
    Ref<Sprite> pumpkin;  ///< what it rides in
    Ref<Animator> figure;
    Ref<Object> frontWheel, backWheel;

    void started() override { roll(); }
    void roll();
    void stand();
};

/// A train of pumpkins.
class PumpkinTrain : public Component {
public:
    COMPONENT(PumpkinTrain, Component, seats, number, pumpkin)
    std::vector<Ref<Object>> seats;
    int number = 0;   ///< the group with this number has one treat for each rider
    Picture pumpkin;  ///< all riders of a train have the same

    Ref<Object> cars() const { return seats.at(0)->parent(); }  ///< where the hand points; the train's own place is on the rails
    std::vector<Ref<PumpkinRider>> riders() const { return object().allBelow<PumpkinRider>(); }
};

/// Some treats on a cobweb. The child carries all of them to the train that has as many riders.
class Treats : public Drag {
public:
    COMPONENT(Treats, Drag, places, number)
    std::vector<Ref<Object>> places;
    int number = 0;

    void pressed() override;
    void released() override;
    /// To where it waits for the child, and comes back to.
    Routine comeDown();

private:
    Ref<PumpkinTrain> trainUnderFinger() const;
    Routine handOutTo(Ref<PumpkinTrain> train);
    Routine give(Ref<Object> treat, Ref<PumpkinRider> rider);
    Routine goHome();
};

/// Three trains come five times: for sweets, stickers, caps, masks and balloons.
class SpookyNumbersGame : public MiniGameManager {
public:
    MANAGER(SpookyNumbersGame, MiniGameManager, trains, riderKinds, ghostTemplate, sweets, stickers, caps, masks, balloonPictures,
            treatTemplate, treats, handOut, moonlight, evening, rideTime, matchSound, wrongSound, happySound, scaredSound,
            scaringSound, eatingSound, trainSound, ghostSound, dropSound, tapSound)
    std::vector<Ref<PumpkinTrain>> trains;  ///< in the order in which they come
    std::vector<Ref<Object>> riderKinds;
    Ref<Object> ghostTemplate;
    std::vector<Picture> sweets, stickers, caps, masks, balloonPictures;  ///< the first of each is dealt
    Ref<Object> treatTemplate;
    std::vector<Ref<Treats>> treats;
    Ref<Object> handOut;
    Ref<Sprite> moonlight;             ///< fills the moon as the child gets on
    std::vector<Ref<Visual>> evening;  ///< fades meanwhile
    float rideTime = 1.2f;             ///< seconds in which a train comes in or leaves
    AudioClip matchSound, wrongSound, happySound, scaredSound, scaringSound, eatingSound, trainSound, ghostSound, dropSound,
        tapSound;

    int treatKind = 0;
    bool isBusy = false;  ///< a release is being handled, or the next round prepared

    void started() override;
    std::string mistakeInScene() const override;
    void letTake(bool state);
    void letNightCome();
    /// Once the treats have been handed out.
    Routine goToNextTrain();

protected:
    HelpingHand::Move nextMove() override;

private:
    void deal();
    void seatRiders();
    Routine nextTrain();
    void dealTreats();
    const Picture& treatPicture() const;
    Routine rollIn();
    void rollOut();
    Routine bringTreats();
    Routine comeBack(Ref<Object> ghost, std::vector<Ref<Object>> others);
    void clearWebs();
    Routine ghostStory();
    void fallSilent();
    RoutineHandle coming;
};

}  // namespace spooky_numbers
