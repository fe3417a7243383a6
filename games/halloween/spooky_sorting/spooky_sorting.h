#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/sprite.h"

namespace spooky_sorting {

enum class ItemKind { food, cloth };

struct SortItem {
    Picture picture;
    ItemKind kind = ItemKind::food;
    RECORD(SortItem, picture, kind)
};

/// The fridge or the washing machine. Both are hungry.
class HungryMachine : public Component {
public:
    COMPONENT(HungryMachine, Component, kind, mouth, shelves)
    ItemKind kind = ItemKind::food;
    Ref<Object> mouth;                 ///< in its mouth; what lies below that of the drum is seen only through the window
    std::vector<Ref<Object>> shelves;  ///< the places on the shelves

    void wash(Ref<Object> thing);
    void store(Ref<Object> thing);
};

/// Something to eat or to wear.
class ServedThing : public Drag {
public:
    COMPONENT(ServedThing, Drag, kind)
    ItemKind kind = ItemKind::food;

    void settleHere() { homePlace = position(); }
    void released() override;

protected:
    void arrivedHome() override;
};

/// A mummy serves twelve things, one after another. Food belongs into the fridge, clothes into the washing machine.
class SpookySortingGame : public MiniGameManager {
public:
    MANAGER(SpookySortingGame, MiniGameManager, thingTemplate, trolley, mummy, steps, mummyFigure, skeleton, skeletonFigure,
            hidingPlaces, endPlace, water, machines, clothes, foods, fridgeSound, washerSound, washerDoorSound, hatSound,
            boingSound, dropSound, crySound, chewSound, splashSound, moveSound, peekingSound, servedSound, waterSound)
    Ref<Object> thingTemplate, trolley;
    Ref<Object> mummy;  ///< comes in with its trolley and leaves with it
    Ref<AudioSource> steps;
    Ref<Animator> mummyFigure;
    Ref<Object> skeleton;
    Ref<Animator> skeletonFigure;
    std::vector<Ref<Object>> hidingPlaces;
    Ref<Object> endPlace;
    Ref<Object> water;
    Ref<Animator> machines;  ///< moves both machines
    std::vector<SortItem> clothes, foods;
    AudioClip fridgeSound, washerSound, washerDoorSound, hatSound, boingSound, dropSound, crySound, chewSound, splashSound,
        moveSound, peekingSound, servedSound, waterSound;
    std::vector<SortItem> menu;  ///< what this game serves, in its order
    std::vector<Ref<Object>> servedThings;

    void started() override;
    void disabled() override { fallSilent(); }
    void dropComplete();
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void fallSilent();
    void chooseMenu();
    Routine opening();
    void mummyComes(float delay);
    void serveNext();
    void walkMummy(float to, float seconds, float delay, std::function<void()> arrived);
    void place(Ref<Object> point);
    Routine skeletonPeek();
    void bigEnd();
    Routine tearsFillTheRoom();
    Routine washingIsTooMuch();
    Routine skeletonComesOut(float looking);
};

}  // namespace spooky_sorting
