#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace spooky_numbers {

/// Rides in a pumpkin and keeps all it is given, except for sweets.
class PumpkinRider : public Component {
public:
    COMPONENT(PumpkinRider, Component, mask, cap, sticker, balloon, balloonMain, mouth, pumpkin, characterAnimator, frontWheel,
              backWheel)
    Ref<Sprite> mask, cap, sticker, balloon;  ///< hidden until they are given
    Ref<Object> balloonMain;                  ///< the balloon with its string
    Ref<Object> mouth;
    Ref<Sprite> pumpkin;  ///< what it rides in
    Ref<Animator> characterAnimator;
    Ref<Object> frontWheel, backWheel;

    void started() override { pumpkinWheelRotate(); }
    void pumpkinWheelRotate();
    void stopWheelRotate();
};

/// A train of pumpkins.
class PumpkinTrain : public Component {
public:
    COMPONENT(PumpkinTrain, Component, pumpkinPlaces, pumpkinId, pumpkin)
    std::vector<Ref<Object>> pumpkinPlaces;
    int pumpkinId = 0;  ///< the group with this number has one treat for each rider
    Picture pumpkin;    ///< all riders of a train have the same

    std::vector<Ref<PumpkinRider>> riders() const { return object().allBelow<PumpkinRider>(); }
};

/// Some treats on a cobweb. The child carries all of them to the train that has as many riders.
class Treats : public Drag {
public:
    COMPONENT(Treats, Drag, collectablePlaces, itemId)
    std::vector<Ref<Object>> collectablePlaces;
    int itemId = 0;

    void pressed() override;
    void released() override;
    /// Goes there with all its treats, and can be carried from there.
    Routine comeDown(AudioClip landing);

private:
    Routine collectableItemActivate(Ref<PumpkinTrain> train);
    Routine itemTypeWiseAction(int loopNo, Ref<PumpkinRider> rider);
    Routine goHome(bool isRefused);
};

/// Three trains come five times: for sweets, stickers, caps, masks and balloons.
class SpookyNumbersGame : public MiniGameManager {
public:
    MANAGER(SpookyNumbersGame, MiniGameManager, numberSortingList, characters, scaryGhost, toffeePictures, stickerPictures,
            capPictures, maskPictures, balloonList, collectableItem, treats, midPoint, moonlight, evening, pumpkinCartSpeed,
            match, notMatch, happy, scared, scaring, eating, entry, ghostLaugh, dropSound, tapSound)
    std::vector<Ref<PumpkinTrain>> numberSortingList;  ///< in the order in which they come
    std::vector<Ref<Object>> characters;
    Ref<Object> scaryGhost;
    std::vector<Picture> toffeePictures, stickerPictures, capPictures, maskPictures, balloonList;  ///< the first of each is dealt
    Ref<Object> collectableItem;
    std::vector<Ref<Treats>> treats;
    Ref<Object> midPoint;
    Ref<Sprite> moonlight;             ///< fills the moon as the child gets on
    std::vector<Ref<Visual>> evening;  ///< fades meanwhile
    float pumpkinCartSpeed = 1.2f;     ///< seconds in which a train comes in or leaves
    AudioClip match, notMatch, happy, scared, scaring, eating, entry, ghostLaugh, dropSound, tapSound;

    int treatKind = 0;
    bool isBusy = false;  ///< a release is being handled, or the next round prepared

    void started() override;
    std::string mistakeInScene() const override;
    void itemCollider(bool state);
    void letNightCome();
    HelpingHand::Move nextMove() override;
    /// The treats have been handed out.
    void goOn();

private:
    void shuffleNumberSorting();
    void spawnCharacter();
    Routine spawnCollectableItem();
    void dealTreats();
    const Picture& treatPicture() const;
    Routine currentPumpkinTrain();
    void previousPumpkinTrain();
    Routine bringTreats();
    Routine comeBack(Ref<Object> ghost);
    void destroyAboveItems();
    Routine roundCycle();
    Routine nextItemCycle();
    Routine lastPhaseOfGame();
    void stopSound();
    RoutineHandle collectableItemSpawn;
};

}  // namespace spooky_numbers
