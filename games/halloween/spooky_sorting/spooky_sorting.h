#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/sprite.h"

namespace spooky_sorting {

enum class ItemKind { KEY_FOOD, KEY_CLOTH };

struct SortItem {
    Picture sprite;
    ItemKind type = ItemKind::KEY_FOOD;
    RECORD(SortItem, sprite, type)
};

/// The fridge or the washing machine. Both are hungry.
class HungryMachine : public Component {
public:
    COMPONENT(HungryMachine, Component, TYPE, dropPoint, itemPlaces)
    ItemKind TYPE = ItemKind::KEY_FOOD;
    Ref<Object> dropPoint;                ///< in its mouth; what lies below that of the drum is seen only through the window
    std::vector<Ref<Object>> itemPlaces;  ///< the places on the shelves

    void checkDropWashMachine(Ref<Object> dropObj);
    void checkDropFridge(Ref<Object> dropObj);
};

/// Something to eat or to wear.
class ServedThing : public Drag {
public:
    COMPONENT(ServedThing, Drag, TYPE)
    ItemKind TYPE = ItemKind::KEY_FOOD;

    void setDefaultPos() { homePlace = position(); }
    void released() override;

protected:
    void arrivedHome() override;
};

/// A mummy serves twelve things, one after another. Food belongs into the fridge, clothes into the washing machine.
class SpookySortingGame : public MiniGameManager {
public:
    MANAGER(SpookySortingGame, MiniGameManager, dragObjTemplate, spawnPoint, mummy, mummyAudioSource, mummyAnimator, skeleton,
            skeletonAnimator, skeletonHidingPoints, skeletonOutPoint, water, objAnimator, clothes, foods,
            skeletonOutOfFridgeSound, washingMachineSound, washingMachineDoorSound, skeletonPickHatSound, boingSound, dropSound,
            crySound, chewSound, splashSound, moveSound, peekingSound, tweakSound, waterSound)
    Ref<Object> dragObjTemplate, spawnPoint;
    Ref<Object> mummy;  ///< comes in with its trolley and leaves with it
    Ref<AudioSource> mummyAudioSource;
    Ref<Animator> mummyAnimator;
    Ref<Object> skeleton;
    Ref<Animator> skeletonAnimator;
    std::vector<Ref<Object>> skeletonHidingPoints;
    Ref<Object> skeletonOutPoint;
    Ref<Object> water;
    Ref<Animator> objAnimator;  ///< moves both machines
    std::vector<SortItem> clothes, foods;
    AudioClip skeletonOutOfFridgeSound, washingMachineSound, washingMachineDoorSound, skeletonPickHatSound, boingSound, dropSound,
        crySound, chewSound, splashSound, moveSound, peekingSound, tweakSound, waterSound;
    std::vector<SortItem> tempList;  ///< what this game serves, in its order
    std::vector<Ref<Object>> madeItems;

    void started() override;
    void disabled() override { stopAllSound(); }
    void dropComplete();
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void stopAllSound();
    void shuffleList();
    Routine skeletonHide();
    void startGame(float delay);
    void setUpGame();
    void walkMummy(float to, float seconds, float delay, std::function<void()> arrived);
    void place(Ref<Object> point);
    Routine skeletonPeek();
    void finalAnimation();
    Routine tearsFillTheRoom();
    Routine washingIsTooMuch();
    void walkSkeleton(float delay, std::function<void()> arrived);
    void onGameEnd() { closeCircle(1.5f, 2); }
};

}  // namespace spooky_sorting
