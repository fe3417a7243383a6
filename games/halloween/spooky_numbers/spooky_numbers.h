#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/touch_each.h"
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
    /// In the last parade it lets its balloon fly.
    void pressed() override;
    void pumpkinWheelRotate();
    void stopWheelRotate();
};

/// A train of pumpkins. From land to land more friends get on.
class PumpkinTrain : public Component {
public:
    COMPONENT(PumpkinTrain, Component, pumpkinPosList, pumpkinId, pumpkins, lengths)
    std::vector<Ref<Object>> pumpkinPosList;
    int pumpkinId = 0;              ///< the group with this number has one treat for each rider
    std::vector<Picture> pumpkins;  ///< what its cars look like, one for each kind of treats
    std::vector<int> lengths;       ///< how many of its cars drive in each land

    /// Couples the cars of a land, its middle in the middle.
    void couple(int land);
    std::vector<Ref<PumpkinRider>> riders() const { return object().allBelow<PumpkinRider>(); }
};

/// Some treats on a cobweb. The child carries all of them to the train that has as many riders.
class Treats : public Drag {
public:
    COMPONENT(Treats, Drag, collectablePosList, itemId)
    std::vector<Ref<Object>> collectablePosList;
    int itemId = 0;

    void pressed() override;
    void released() override;
    /// The places for so many treats, like the eyes of a die.
    std::vector<Ref<Object>> spots(size_t count) const;
    /// Goes there with all its treats, and can be carried from there.
    Routine comeDown(AudioClip landing);

private:
    Routine collectableItemActivate(Ref<PumpkinTrain> train);
    Routine handOut(Ref<PumpkinTrain> train);
    Routine itemTypeWiseAction(int loopNo, Ref<PumpkinRider> rider);
    Routine goHome(bool isRefused);
};

/// One more, for the ghost that has looked on all the time.
class LastTreat : public Drag {
public:
    COMPONENT(LastTreat, Drag, look)
    Ref<Sprite> look;
    void released() override;
};

/// Three trains come five times: for sweets, stickers, caps, masks and balloons. In the longest one the child gives every
/// rider its treat and counts. A ghost that gets nothing runs after them, until the child gives it something, too.
class SpookyNumberSortingManager : public MiniGameManager {
public:
    MANAGER(SpookyNumberSortingManager, MiniGameManager, numberSortingList, characterList, scaryGhost, toffeeList, stickersList,
            capList, maskList, balloonList, collectableItem, collectableItemPosList, midPoint, station, wish, lastTreat,
            moonlight, evening, pumpkinCartSpeed, match, notMatch, happy, scared, scaring, eating, entry, ghostLaugh, dropSound,
            tapSound)
    std::vector<Ref<PumpkinTrain>> numberSortingList;  ///< in the order in which they come
    std::vector<Ref<Object>> characterList;
    Ref<Object> scaryGhost;
    std::vector<Picture> toffeeList, stickersList, capList, maskList, balloonList;  ///< the first of each is dealt
    Ref<Object> collectableItem;
    std::vector<Ref<Treats>> collectableItemPosList;
    Ref<Object> midPoint;
    Ref<Object> station;  ///< where the middle of a train stops
    Ref<Sprite> wish;     ///< what the ghost beside the rails would like to have
    Ref<LastTreat> lastTreat;
    Ref<Sprite> moonlight;             ///< fills the moon as the child gets on
    std::vector<Ref<Visual>> evening;  ///< fades meanwhile
    float pumpkinCartSpeed = 1.2f;     ///< seconds in which a train comes in or leaves
    AudioClip match, notMatch, happy, scared, scaring, eating, entry, ghostLaugh, dropSound, tapSound;

    int treatKind = 0;
    bool isParade = false;  ///< all come back in one long train
    bool isBusy = false;    ///< a release is being handled, or the next round prepared

    void started() override;
    std::string mistakeInScene() const override;
    void itemCollider(bool state);
    void letNightCome();
    HelpingHand::Move nextMove() override;
    bool isNearGhost(Vec2 place) const;
    /// The treats have been handed out.
    void goOn();

private:
    void shuffleNumberSorting();
    void spawnCharacter();
    Routine spawnCollectableItem();
    void dealTreats();
    const Picture& treatPicture() const;
    Routine currentPumpkinTrain();
    void previousPumpkinTrain(int kind);
    void ghostLeaps();
    Tween leave(Ref<PumpkinTrain> train, int kind);
    Routine bringTreats();
    Routine comeBack();
    void destroyAboveItems();
    Routine roundCycle();
    Routine nextItemCycle();
    Routine lastPhaseOfGame();
    Routine comfort();
    void fitTrains();
    void stopSound();
    RoutineHandle collectableItemSpawn;
    Ref<Object> ghost;  ///< the one that comes last
};

}  // namespace spooky_numbers
