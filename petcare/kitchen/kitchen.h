#pragma once
#include "core/hint_hand/standstill.h"
#include "petcare/cooking/cooking.h"

namespace kitchen {

/// Tapped, it goes to the pet's mouth and is drunk, whatever is served or made meanwhile.
class Drink : public Component {
public:
    COMPONENT(Drink, Component, reactions, animLength, level, spout)
    std::vector<std::string> reactions;  ///< by what it is made of
    float animLength = 2;
    Ref<Sprite> level;
    Vec2 spout;  ///< as seen from its foot
    void madeOf(int offer) { taste = std::min(offer, static_cast<int>(reactions.size()) - 1); }
    void pressed() override;

private:
    Routine beDrunk();
    int taste = 0;
};

/// Wipes the pet's face.
class Napkin : public Tool {
public:
    COMPONENT(Napkin, Tool)

protected:
    void work() override;
    void rest() override;
};

/// A button on the robot's head: a light flashes.
class RobotEar : public Component {
public:
    COMPONENT(RobotEar, Component, light)
    Ref<Object> light;
    void pressed() override;
};

// ---- The room

class Kitchen : public CookingRoom {
public:
    MANAGER(Kitchen, CookingRoom, bibPanel, bibHook, buttonPanel, menu, onPet, thoughtCloud, thoughtFood, robotTrans, foods,
            tables, specialFood, special, onTable, pacifier, robotSound)
    OPERATIONS(Kitchen, selectFood, suckPacifier, toggleBibPanel)
    Ref<Object> bibPanel, bibHook, buttonPanel;
    Ref<Object> menu;   ///< all buttons of that panel, which scroll
    Ref<Object> onPet;  ///< what the pet has on it here: its bib, crumbs, the pacifier, and what it drinks
    Ref<Object> thoughtCloud;
    Ref<Sprite> thoughtFood;
    Ref<Object> robotTrans;              ///< with one robot for each look that the shop has
    std::vector<Ref<Object>> foods;      ///< on the plate, in the order of the menu without what is made
    std::vector<Ref<WorkTable>> tables;  ///< for milk, juice and toast, which stand in the middle of the menu
    std::vector<Picture> specialFood;    ///< what each pet likes best
    std::vector<Ref<Sprite>> special;    ///< where that is shown
    Ref<Object> onTable;                 ///< all that makes room for a work table
    Ref<Object> pacifier;
    AudioClip robotSound;

    std::vector<Ref<Visual>> foodCrumbs;
    bool isHungry = false;
    int wishes = 0;        ///< wishes in this round of six
    int meals = 0;         ///< meals since the last smiley
    Ref<Object> wish;      ///< what the pet thinks of: a button of the menu, or something on a panel
    Ref<WorkTable> table;  ///< where something is being made

    void started() override;
    void frame() override;
    void selectFood(int index);
    /// What stands on the plate after a button of the menu; none for what is made.
    Ref<Object> dish(int button) const;
    void suckPacifier();
    void toggleBibPanel();
    bool take(const Offer& offer) override;
    void choose(Ref<Object> panel, bool isFirst) override;
    void made(Ref<Object> result) override;
    bool wants(const Ref<Object>& dish) const override;
    void bitten(const HeldMeal& meal) override;
    void refused() override;
    void eaten() override;

protected:
    bool emptiesBarAtOnce() const override { return true; }

private:
    void changeBibs(const Offer& offer);
    void wishLater();
    void makeWish();
    void think(Ref<Object> of);
    void stopThinking();
    void giveWayToShop(bool isOpen) override;
    void showPanel(Ref<Object> panel);
    void serve(Ref<Object> food);
    void moveRobot(float x, const std::string& state);
    void countMeal();
    HelpingHand::Move nextMove() const;
    void scrollToWish();
    bool wearsBib = false;
    Standstill standstill;
};

}  // namespace kitchen
