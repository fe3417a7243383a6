#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace spooky_numbers {

/// Rides in a pumpkin and keeps all it is given, except for sweets.
class CharacterNumberSorting : public Component {
public:
    COMPONENT(CharacterNumberSorting, Component, mask, cap, sticker, balloon, ballonMain, candy, pumpkin, characterAni,
              frontWheel, backWheel)
    Ref<Sprite> mask, cap, sticker, balloon;  ///< hidden until they are given
    Ref<Object> ballonMain;                   ///< the balloon with its string
    Ref<Object> candy;                        ///< the mouth
    Ref<Sprite> pumpkin;                      ///< what it rides in
    Ref<Animator> characterAni;
    Ref<Object> frontWheel, backWheel;

    void started() override { PumpkinWheelRotate(); }
    void PumpkinWheelRotate();
    void StopWheelRotate();
};

/// A train of pumpkins.
class PumpkinNumbers : public Component {
public:
    COMPONENT(PumpkinNumbers, Component, pumpkinPosList, pumpkinId, pumpkin)
    std::vector<Ref<Object>> pumpkinPosList;
    int pumpkinId = 0;  ///< the group with this number has one treat for each rider
    Picture pumpkin;    ///< all riders of a train have the same

    std::vector<Ref<CharacterNumberSorting>> riders() const { return object().allBelow<CharacterNumberSorting>(); }
};

/// Some treats on a cobweb. The child carries all of them to the train that has as many riders.
class SpookyCollectableItem : public Drag {
public:
    COMPONENT(SpookyCollectableItem, Drag, collectablePosList, itemId)
    std::vector<Ref<Object>> collectablePosList;
    int itemId = 0;

    void pressed() override;
    void released() override;
    /// Goes there with all its treats, and can be carried from there.
    Routine comeDown(AudioClip landing);

private:
    Routine CollectableItemActivate(Ref<PumpkinNumbers> train);
    Routine ItemTypeWiseAction(int loopNo, Ref<CharacterNumberSorting> rider);
    Routine goHome(bool isRefused);
};

/// Three trains come five times: for sweets, stickers, caps, masks and balloons.
class SpookyNumberSortingManager : public MiniGameManager {
public:
    MANAGER(SpookyNumberSortingManager, MiniGameManager, numberSortingList, characterList, scaryGhost, toffeList, stickersList,
            capList, maskList, balloonList, collectableItem, collectableItemPosList, mid_point, moonlight, evening,
            pumpkinCartSpeed, match, notmatch, happy, scared, scaring, eating, entry, ghost_laugh, dropSound, tapSound)
    std::vector<Ref<PumpkinNumbers>> numberSortingList;  ///< in the order in which they come
    std::vector<Ref<Object>> characterList;
    Ref<Object> scaryGhost;
    std::vector<Picture> toffeList, stickersList, capList, maskList, balloonList;  ///< the first of each is dealt
    Ref<Object> collectableItem;
    std::vector<Ref<SpookyCollectableItem>> collectableItemPosList;
    Ref<Object> mid_point;
    Ref<Sprite> moonlight;             ///< fills the moon as the child gets on
    std::vector<Ref<Visual>> evening;  ///< fades meanwhile
    float pumpkinCartSpeed = 2;        ///< seconds in which a train comes in or leaves
    AudioClip match, notmatch, happy, scared, scaring, eating, entry, ghost_laugh, dropSound, tapSound;

    int type_ItemCount = 0;  ///< the kind of treat
    bool isClicked = false;  ///< a release is being handled, or the next round prepared

    void started() override;
    std::string mistakeInScene() const override;
    void ItemCollider(bool state);
    void letNightCome();
    HelpingHand::Move nextMove() override;
    /// The treats have been handed out.
    void goOn();

private:
    void SuffleNumberSorting();
    void SpawnCharacter();
    Routine CollectableItemSpawn();
    void dealTreats();
    const Picture& treatPicture() const;
    Routine CurrentPumpkinTrain();
    Routine PreviousPumpkinTrain();
    void DestroyAboveItems();
    Routine RoundCycle();
    Routine NextItemCycle();
    Routine LastPhaseOfGame();
    void StopSound();
    RoutineHandle collectableItemSpawn;
};

}  // namespace spooky_numbers
