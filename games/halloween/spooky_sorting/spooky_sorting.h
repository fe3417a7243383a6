#pragma once
#include "core/drag/belonging.h"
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
    COMPONENT(HungryMachine, Component, kind, mouth, shelves, sound)
    ItemKind kind = ItemKind::food;
    Ref<Object> mouth;                 ///< in its mouth; what lies below that of the drum is seen only through the window
    std::vector<Ref<Object>> shelves;  ///< the places on the shelves
    AudioClip sound;                   ///< of something that it swallows

    void swallow(Ref<Object> thing);

private:
    void wash(Ref<Object> thing);
    void store(Ref<Object> thing);
};

/// Something to eat or to wear.
class ServedThing : public Belonging<HungryMachine> {
public:
    COMPONENT(ServedThing, Belonging<HungryMachine>, kind)
    ItemKind kind = ItemKind::food;

    Ref<Object> ownPlace() const override;

protected:
    bool fits(const HungryMachine& machine) const override { return machine.kind == kind; }
    void placed(Ref<HungryMachine> machine) override;
    Vec2 reach() const override { return {1, 1}; }
    void arrivedHome() override;
};

/// A mummy serves twelve things, one after another. Food belongs into the fridge, clothes into the washing machine.
class SpookySortingGame : public MiniGameManager {
public:
    MANAGER(SpookySortingGame, MiniGameManager, thingTemplate, trolley, mummy, steps, mummyFigure, skeleton, skeletonFigure,
            hidingPlaces, endPlace, water, machines, clothes, foods, fridgeSound, washerSound, washerDoorSound, hatSound,
            boingSound, crySound, chewSound, peekingSound, servedSound, waterSound)
    Ref<ServedThing> thingTemplate;
    Ref<Object> trolley;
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
    AudioClip fridgeSound, washerSound, washerDoorSound, hatSound, boingSound, crySound, chewSound, peekingSound, servedSound,
        waterSound;
    std::vector<SortItem> menu;  ///< what this game serves, in its order
    Ref<ServedThing> served;     ///< the last of it that has come

    void started() override;
    void dropComplete();
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void chooseMenu();
    Routine opening();
    Routine mummyComes();
    Routine walkMummy(float to, Ease pace);
    Routine serveNext();
    Routine endBatch();
    void lookOutOf(Ref<Object> hidingPlace);
    Routine skeletonPeek();
    Routine bigEnd();
    Routine skeletonComesOut();
    Routine tearsFillTheRoom();
    Routine washingIsTooMuch();
};

}  // namespace spooky_sorting
