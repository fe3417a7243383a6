#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/sprite.h"

namespace spooky_sorting {

enum class TYPE_KEY { KEY_FOOD, KEY_CLOTH };

struct SortItem {
    Picture sprite;
    TYPE_KEY type = TYPE_KEY::KEY_FOOD;
    RECORD(SortItem, sprite, type)
};

/// The fridge or the washing machine. Both are hungry.
class SpookyObjectSortingMachine : public Component {
public:
    COMPONENT(SpookyObjectSortingMachine, Component, TYPE, dropPoint, itemPos)
    TYPE_KEY TYPE = TYPE_KEY::KEY_FOOD;
    Ref<Object> dropPoint;             ///< in its mouth; what lies below that of the drum is seen only through the window
    std::vector<Ref<Object>> itemPos;  ///< the places on the shelves

    void CheckDropWashMachine(Ref<Object> dropObj);
    void CheckDropFridge(Ref<Object> dropObj);
};

/// Something to eat or to wear.
class SpookyObjectSortingDrag : public Drag {
public:
    COMPONENT(SpookyObjectSortingDrag, Drag, TYPE)
    TYPE_KEY TYPE = TYPE_KEY::KEY_FOOD;

    void SetDefaultPos() { defaultPosition = position(); }
    void released() override;

protected:
    void arrivedHome() override;
};

/// A mummy serves twelve things, one after another. Food belongs into the fridge, clothes into the washing machine.
class SpookyObjectSortingSceneManager : public MiniGameManager {
public:
    MANAGER(SpookyObjectSortingSceneManager, MiniGameManager, dragObjPrefab, objSpawnPoint, mummy, mummyAudioSource,
            mummyAnimator, skele, skeleAnimator, skeleHidingPoints, skeleOutPoint, water, objAnimator, clothes, foods,
            skeleOutOfFridgeSound, washingMachineSound, washingMachineDoorSound, skelePickhatSound, boingSound, dropSound,
            crySound, chewSound, splashSound, moveSound, peekingSound, tweekSound, waterSound)
    Ref<Object> dragObjPrefab, objSpawnPoint;
    Ref<Object> mummy;  ///< comes in with its trolley and leaves with it
    Ref<AudioSource> mummyAudioSource;
    Ref<Animator> mummyAnimator;
    Ref<Object> skele;
    Ref<Animator> skeleAnimator;
    std::vector<Ref<Object>> skeleHidingPoints;
    Ref<Object> skeleOutPoint;
    Ref<Object> water;
    Ref<Animator> objAnimator;  ///< moves both machines
    std::vector<SortItem> clothes, foods;
    AudioClip skeleOutOfFridgeSound, washingMachineSound, washingMachineDoorSound, skelePickhatSound, boingSound, dropSound,
        crySound, chewSound, splashSound, moveSound, peekingSound, tweekSound, waterSound;
    std::vector<SortItem> tempList;  ///< what this game serves, in its order
    std::vector<Ref<Object>> instantiatedItemList;

    void started() override;
    void disabled() override { StopAllSound(); }
    void DropComplete();
    std::string mistakeInScene() const override;

private:
    void StopAllSound();
    void ShuffleList();
    Routine SkeleHide();
    void StartGame(float delay);
    void SetUpGame();
    void walkMummy(float to, float seconds, float delay, std::function<void()> arrived);
    void place(Ref<Object> point);
    Routine SkeletonPeek();
    void FinalAnimation();
    Routine tearsFillTheRoom();
    Routine washingIsTooMuch();
    void walkSkeleton(float delay, std::function<void()> arrived);
    void OnGameEnd() { closeCircle(1.5f, 2); }
};

}  // namespace spooky_sorting
