#pragma once
#include "core/drag/tool.h"
#include "core/hint_hand/hand_drag.h"
#include "petcare/pet_room.h"

namespace kitchen {

/// Something on a panel that the child carries to where it is wanted: a bib to the pet, what is needed to a work table. There is
/// always another one on the panel.
class Offer : public Drag {
public:
    COMPONENT(Offer, Drag, colour)
    Colour colour;  ///< of what it becomes
    void released() override;
};

// ---- Food and drink that stand ready

/// Carried to the mouth, it loses a bite each time, if the pet wants it.
class Food : public Tool {
public:
    COMPONENT(Food, Tool, dish, bites)
    Ref<Object> dish;                ///< its button on the menu
    std::vector<Ref<Object>> bites;  ///< holes in its picture
    size_t foodIndex = 0;            ///< bites taken
    bool canEat = true;              ///< in this press
    int noCount = 0;                 ///< how often it was refused

    void enabled() override;
    void pressed() override;

protected:
    void work() override;
    void rest() override;

private:
    void meetMouth();
    void bite();
    bool sayNo = false;
};

/// Tapped, it is drunk.
class Drink : public Component {
public:
    COMPONENT(Drink, Component, reaction, animLength)
    std::string reaction;
    float animLength = 2;
    void pressed() override;
};

/// Wipes the pet's face.
class Napkin : public Tool {
public:
    COMPONENT(Napkin, Tool)

protected:
    void work() override;
    void rest() override;
};

// ---- What is made step by step

class WorkTable : public Component {
public:
    /// The child taps a thing, and something is done with it. Before that it may have to be chosen from a panel.
    struct Step {
        Ref<Object> thing, panel;
        std::vector<Ref<Sprite>> pictured;  ///< look like what was chosen
        std::vector<Ref<Visual>> tinted;    ///< have its colour
        std::string state;                  ///< what the table shows then; without one all is ready
        AudioClip sound;
        float seconds = 1;
        RECORD(Step, thing, panel, pictured, tinted, state, sound, seconds)
    };
    COMPONENT(WorkTable, Component, steps, result)
    OPERATIONS(WorkTable, tapped)
    std::vector<Step> steps;
    Ref<Object> result;

    void open();
    void put(const Offer& offer);
    void tapped();
    const Step& step() const { return steps.at(current); }

private:
    void begin(size_t next);
    void leave();
    size_t current = 0;
};

// ---- The room

class SceneManagerKitchen : public PetRoom {
public:
    MANAGER(SceneManagerKitchen, PetRoom, bibPanel, buttonPanel, onPet, thoughtCloud, thoughtFood, robotTrans, allFoods, tables,
            specialFood, special, onTable, pacifier, handForBib, robotSound)
    OPERATIONS(SceneManagerKitchen, SelectFood, SuckPacifier, ToggleBibPanel)
    Ref<Object> bibPanel, buttonPanel;
    Ref<Object> onPet;  ///< what the pet has on it here: its bib, crumbs, and the pacifier
    Ref<Object> thoughtCloud;
    Ref<Sprite> thoughtFood;
    Ref<Animator> robotTrans;
    std::vector<Ref<Object>> allFoods;   ///< on the plate, in the order of the menu
    std::vector<Ref<WorkTable>> tables;  ///< for what follows on the menu
    std::vector<Picture> specialFood;    ///< what each pet likes best
    std::vector<Ref<Sprite>> special;    ///< where that is shown
    Ref<Object> onTable;                 ///< all that makes room for a work table
    Ref<Object> pacifier;
    Ref<HandDrag> handForBib;
    AudioClip robotSound;

    std::vector<Ref<Visual>> allFoodCrumbs;
    bool isHungry = false;
    int thoughtFoodCount = 0;  ///< wishes in this round of six
    int activityCount = 0;     ///< meals since the last smiley
    Ref<Object> wish;          ///< what the pet thinks of: a button of the menu, or something on a panel
    Ref<WorkTable> table;      ///< where something is being made

    void started() override;
    void frame() override;
    void SelectFood(int index);
    void SuckPacifier();
    void ToggleBibPanel();
    /// The child lets something go over the pet or the table. False if it does not belong there.
    bool take(const Offer& offer);
    void choose(Ref<Object> panel, bool hasWish);
    void made(Ref<Object> result);
    bool wants(const Ref<Object>& dish) const;
    void eaten();
    bool isAtMouth(Vec2 place) const;

private:
    void ChangeBibs(const Offer& offer);
    void ThoughtFood(float delay = 5);
    void FoodFlow();
    void think(Ref<Object> of);
    void stopThinking();
    void showPanel(Ref<Object> panel);
    void serve(Ref<Object> food);
    void RobotMovement(float x, const std::string& state);
    void CheckActivityComplete();
    bool isWearBib = false, isThoughtVisible = false;
};

}  // namespace kitchen
