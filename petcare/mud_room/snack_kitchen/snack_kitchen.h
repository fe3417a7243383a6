#pragma once
#include "petcare/mud_room/supply.h"
#include "world/machine.h"

namespace snack_kitchen {

using mud_room::Supply;

/// Its door shuts behind whatever is carried away, and as soon as it is shut there is food in all its places again.
class Fridge : public Component {
public:
    COMPONENT(Fridge, Component, door, places)
    OPERATIONS(Fridge, doorTurned)
    Ref<Shutter> door;
    std::vector<Ref<Supply>> places;
    void started() override { after(0.1f, &Fridge::restock); }
    void doorTurned();
    void frame() override;

private:
    void restock();
};

/// At a tap its lid hops behind it, and stays there until the meal is taken. Then it comes back, with the next meal below it.
class ServingDish : public SceneTap {
public:
    COMPONENT(ServingDish, SceneTap, lid, meal)
    OPERATIONS(ServingDish, mealTaken)
    Ref<Object> lid;
    Ref<Supply> meal;
    void started() override;
    void mealTaken();

protected:
    void answer() override;

private:
    Routine uncover();
    Routine serveNext();
    /// Over the meal and down behind it, or back.
    Routine moveLid(bool toBack);
    float front = 0;  ///< the depth of the lid while it covers the meal
    bool isBusy = false;
};

/// It holds its breath until a slice jumps up, which looks out of it until somebody takes it.
class SliceLauncher : public Supply {
public:
    COMPONENT(SliceLauncher, Supply, toaster)
    Ref<Animator> toaster;
    void started() override;
    void frame() override;

protected:
    void left(Movable& thing) override;

private:
    Routine toast();
    float time = 0;  ///< since the slice is ready
};

/// Fills whatever has a `Filling`: cones with a swirl, each time of another taste, and cups with a drink.
class TreatMachine : public Machine {
public:
    COMPONENT(TreatMachine, Machine, tastes, stream)
    std::vector<Colour> tastes;
    Ref<Sprite> stream;
    TreatMachine();

protected:
    void came(Movable& thing) override;
    void left(Movable& thing) override;
    void done(Ref<Movable> thing) override;
    void refused(Movable& thing) override;

private:
    size_t next = 0;
};

/// Stuffs all it gets into its cheeks and swallows it at once.
class PantryMouse : public SceneTap {
public:
    COMPONENT(PantryMouse, SceneTap, cheeks)
    std::vector<Ref<Object>> cheeks;
    void started() override;
    void frame() override;
    void eat();
    void shakeHead();
    bool isEating() const { return eating.isRunning(); }

protected:
    void answer() override;

private:
    Routine chew();
    bool begs = false;
    RoutineHandle eating;
};

class MouseMouth : public Gulp {
public:
    COMPONENT(MouseMouth, Gulp)

protected:
    void swallowed(Movable& thing) override;
    void refused(Movable& thing) override;
    PantryMouse& mouse() const { return *object().getAbove<PantryMouse>(); }
};

/// The mouse comes and eats what lies here.
class MousePlate : public Spot {
public:
    COMPONENT(MousePlate, Spot, mouse, mouth)
    Ref<PantryMouse> mouse;
    Ref<Spot> mouth;
    MousePlate() { takes = "Food"; }
    bool isMouseOut() const { return isOut; }

protected:
    void came(Movable& food) override;

private:
    Routine fetch();
    bool isOut = false;
};

}  // namespace snack_kitchen
