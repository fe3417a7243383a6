#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/camera.h"
#include "engine/sprite.h"

namespace spooky_sorting {

enum class ItemKind { KEY_FOOD, KEY_CLOTH };

struct SortItem {
    Picture sprite;
    ItemKind type = ItemKind::KEY_FOOD;
    RECORD(SortItem, sprite, type)
};

/// Who gets something from the line in the end, and where it sits.
struct Wearer {
    Picture cloth;
    Ref<Object> on;
    float size = 0.3f;
    RECORD(Wearer, cloth, on, size)
};

/// The fridge or the washing machine. Both are hungry.
class HungryMachine : public Component {
public:
    COMPONENT(HungryMachine, Component, TYPE, dropPoint, itemPos)
    ItemKind TYPE = ItemKind::KEY_FOOD;
    Ref<Object> dropPoint;             ///< in its mouth; what lies below that of the drum is seen only through the window
    std::vector<Ref<Object>> itemPos;  ///< the places on the shelves

    void checkDropWashMachine(Ref<Object> dropObj);
    void checkDropFridge(Ref<Object> dropObj);
};

/// Something to eat or to wear.
class ServedThing : public Drag {
public:
    COMPONENT(ServedThing, Drag, TYPE)
    ItemKind TYPE = ItemKind::KEY_FOOD;

    void setDefaultPos() { defaultPosition = position(); }
    void released() override;

protected:
    void arrivedHome() override;

private:
    void comeOutChanged();
    Ref<Object> around;  ///< after a visit to the wrong machine
};

/// A mummy serves twelve things, one after another. Food belongs into the fridge, clothes into the washing machine.
class SpookyObjectSortingSceneManager : public MiniGameManager {
public:
    MANAGER(SpookyObjectSortingSceneManager, MiniGameManager, dragObjPrefab, objSpawnPoint, mummy, mummyAudioSource,
            mummyAnimator, skeleton, skeletonAnimator, skeletonHidingPoints, skeletonOutPoint, water, objAnimator, clothes, foods,
            line, wearers, eaters, banquet, seats, laidAside, gameCamera, passengers, trimmings, signs, foodBubble, iceBlock,
            skeletonOutOfFridgeSound, washingMachineSound, washingMachineDoorSound, skeletonPickHatSound, boingSound, dropSound,
            crySound, chewSound, splashSound, moveSound, peekingSound, tweakSound, waterSound)
    Ref<Object> dragObjPrefab, objSpawnPoint;
    Ref<Object> mummy;  ///< comes in with its trolley and leaves with it
    Ref<AudioSource> mummyAudioSource;
    Ref<Animator> mummyAnimator;
    Ref<Object> skeleton;
    Ref<Animator> skeletonAnimator;
    std::vector<Ref<Object>> skeletonHidingPoints;
    Ref<Object> skeletonOutPoint;
    Ref<Object> water;
    Ref<Camera> gameCamera;         ///< comes closer in the end
    Ref<Animator> objAnimator;      ///< moves both machines
    std::vector<Ref<Object>> line;  ///< where clean clothes hang
    std::vector<Wearer> wearers;
    std::vector<Ref<Object>> eaters;     ///< of what is left in the fridge
    Ref<Object> banquet;                 ///< the table that is laid for them,
    std::vector<Ref<Object>> seats;      ///< and where they stand behind it
    std::vector<Ref<Object>> laidAside;  ///< what would only be in the way then
    std::vector<Ref<Object>> trimmings;  ///< of the room, one more for each batch
    std::vector<Ref<Object>> signs;      ///< what belongs into which machine
    Ref<Object> foodBubble;
    Ref<Object> iceBlock;
    std::vector<Ref<Object>> passengers;  ///< who ride on the mummy, one more each time
    std::vector<SortItem> clothes, foods;
    AudioClip skeletonOutOfFridgeSound, washingMachineSound, washingMachineDoorSound, skeletonPickHatSound, boingSound, dropSound,
        crySound, chewSound, splashSound, moveSound, peekingSound, tweakSound, waterSound;
    std::vector<SortItem> tempList;  ///< what this game serves, in its order
    std::vector<Ref<Object>> instantiatedItemList;

    void started() override;
    void disabled() override { stopAllSound(); }
    void dropComplete();
    /// What the washing machine gives back dries on the line.
    void hangUp(Ref<Object> cloth);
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
    void swapMachines();
    void finalAnimation();
    Routine tearsFillTheRoom();
    Routine washingIsTooMuch();
    /// Fills the view with whoever the story is about, and comes back.
    void comeCloser(Vec2 face);
    void stepBack();
    Vec2 wholeRoom;
    float wholeView = 0;
    Routine dressUp();
    void wear(Ref<Object> cloth);
    Ref<Object> wearerOf(const Ref<Object>& cloth) const;
    void walkSkeleton(float delay, std::function<void()> arrived);
    Routine onGameEnd();
    void layTable();
    Routine eatUp();
};

}  // namespace spooky_sorting
